#include "Host/HostedActivity.h"

#include "Chess/ChessHost.h"
#include "ChessComponents.h"
#include "MockHost/DefaultMockResponder.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "UpgradableChestComponents.h"
#include "Widgets/VectaPlayer.h"

#include <algorithm>

namespace {

template <class T>
std::shared_ptr<IMockResponder> Make(const Json& payload) {
    if constexpr (std::constructible_from<T, const Json&>)
        return MakeAlone<T>(payload);
    else
        return MakeAlone<T>();
}
void AddChess(Engine& engine) {
    AddChessComponents(engine.Get<ComponentTypes>());
    AddChessArtboards(engine.Get<VectaPlayer>());
}
void AddChest(Engine& engine) {
    AddUpgradableChestComponents(engine.Get<ComponentTypes>());
    AddUpgradableChestArtboards(engine.Get<VectaPlayer>());
}

constexpr const char* ChestPayload = R"({
    "isDarkMode": false,
    "startingTier": 1,
    "finalTier": 3,
    "callToActionText": ["Tap your chest!", "Nice! Tap again", "One more tap!", "It's ready. Open it!"],
    "tierText": ["Common chest", "Rare chest", "Epic chest", "Mega chest"]
})";

}  // namespace

const std::vector<HostedActivity>& HostedActivity::All() {
    static const std::vector<HostedActivity> all{
        {"chess", "ChessActivity", AddChess, Make<ChessHost>},
        {"chest", "UpgradableChestActivity", AddChest, Make<DefaultMockResponder>, ChestPayload},
    };
    return all;
}

const HostedActivity* HostedActivity::Find(std::string_view name) {
    const auto found = std::ranges::find(All(), name, &HostedActivity::Name);
    return found == All().end() ? nullptr : &*found;
}
