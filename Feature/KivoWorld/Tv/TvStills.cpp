/*
 * Loads a show's pictures side by side, then shows them in turn. An empty result must not go on to
 * CycleAsync, which reads the first still and divides by their number.
 */
#include "Tv/TvStills.h"

#include "Loop/Waits.h"
#include "Tasks/WhenAll.h"

#include <algorithm>

namespace {

constexpr double CycleSeconds = 3;

Task<TvStills::Handles> AllOrNone(std::vector<Task<InventorySpriteHandle>> loads, CancelToken token) {
    auto stills = co_await WhenAll(std::move(loads));
    if (token.IsCancelled() || std::ranges::count(stills, nullptr) > 0) TvStills::Release(stills);
    co_return stills;
}

}  // namespace

// Not a coroutine itself: it uses its references at once and hands only values to AllOrNone, which
// does the waiting.
Task<TvStills::Handles> TvStills::LoadAllAsync(IRemoteSpriteLoader& loader, const TvImageUrls& urls, const CancelToken& token) {
    std::vector<Task<InventorySpriteHandle>> loads;
    for (const auto& url : *urls) loads.push_back(loader.LoadAsync(url, token));
    return AllOrNone(std::move(loads), token);
}

Task<> TvStills::CycleAsync(Handles stills, std::function<void(const Sprite&)> show, CancelToken token) {
    for (std::size_t index = 0;; index = (index + 1) % stills.size()) {
        show(*stills[index]);
        if (stills.size() == 1) co_await UntilCancelled(token);
        co_await Delay(CycleSeconds, token, Clock::Real);
    }
}
