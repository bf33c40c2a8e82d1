/*
 * Turns opened boxes and collected gems into actions for the backend. Opening a box sends one
 * action and, if the box holds gems, keeps a second that would collect them all. Each collection
 * sends its own action and lowers the count of the kept one, which is forgotten when nothing
 * remains. CollectLooseGems sends the kept actions that are left. Initialize has to run before the
 * signals are heard.
 */
#include "Gems/GemBoxActionService.h"

#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "PlayerState/KorvalinIdentityServiceExtensions.h"
#include "PlayerState/PlayerStateService.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

Json GemsPayload(const std::string& gemBoxId, const Json& obtainedGems) {
    return Json::Object{{"gemId", gemBoxId}, {"obtainedGems", obtainedGems}};
}

// Gives 0 when the state lists no boxes or doesn't know this one.
std::int64_t CountGemsIn(const PlayerStateSnapshot& state, const std::string& gemBoxId) {
    if (!state.GemState || !state.GemState->GemBoxes) return 0;
    const auto box = std::ranges::find(*state.GemState->GemBoxes, gemBoxId, &GemBoxEntry::GemBoxId);
    return box == state.GemState->GemBoxes->end() ? 0 : box->GemCount;
}

}  // namespace

void GemBoxActionService::Initialize() {
    _gemBoxAcquired.Subscribe(*this, [this](const GemBoxAcquiredSignal& box) { OnBoxOpened(box.GemBoxId); });
    _gemsAcquired.Subscribe(*this, [this](const GemsAcquiredSignal& gems) { OnGemsCollected(gems); });
}

void GemBoxActionService::OnBoxOpened(const std::string& gemBoxId) {
    const auto opening = Make("gem_box_acquired", fmt::format("GemBoxAcquired Action for '{}'", gemBoxId), gemBoxId, nullptr);
    // With an action made, there are credentials and a player state, so the two dereferences below
    // hold and the second Make needs no name for its warning.
    if (!opening) return;
    if (const auto count = CountGemsIn(*_playerState.Current(), gemBoxId); count > 0) {
        const auto& gems = _looseGems[gemBoxId] = Make("gems_acquired", "", gemBoxId, count).value();
        // The collecting action is kept before the opening is sent, so the gems are accounted for
        // from the start.
        _actions.KeepForLater(gems);
    }
    Send(*opening);
}

void GemBoxActionService::OnGemsCollected(const GemsAcquiredSignal& gems) {
    const auto what = fmt::format("GemsAcquiredAction Action for '{} gems'", gems.GemTotal);
    const auto action = Make("gems_acquired", what, gems.GemBoxId, gems.GemTotal);
    if (!action) return;
    if (const auto loose = _looseGems.find(gems.GemBoxId); loose != _looseGems.end()) {
        auto& rest = loose->second;
        // A box of 5 gems from which 2 are collected leaves 3 in the kept action; collecting those
        // 3 leaves 0, and the action is forgotten. The action is changed in place, so it keeps its
        // id throughout.
        const auto count = rest.Payload["gemsActionPayload"]["obtainedGems"].Integer() - gems.GemTotal;
        rest.Payload.Set("gemsActionPayload", GemsPayload(gems.GemBoxId, count));
        if (count > 0)
            _actions.KeepForLater(rest);
        else
            _actions.Forget(_looseGems.extract(loose).mapped());
    }
    Send(*action);
    // Not awaited: the gems are added to the player state at the end of the frame, while the
    // action goes its own way.
    CountAsync(gems.GemTotal).Forget();
}

void GemBoxActionService::CollectLooseGems() {
    // The map is emptied before anything is sent, so a second call sends nothing twice.
    for (const auto& [box, gems] : std::exchange(_looseGems, {})) Send(gems);
}

// Gives nothing without credentials, with a warning, or without a player state, silently. Callers
// must check before they use the result.
std::optional<WorldAction> GemBoxActionService::Make(const std::string& type, const std::string& what,
                                                     const std::string& gemBoxId, const Json& obtainedGems) const {
    if (!_credentials.HasCredentials()) {
        KivoWorldLog.Warning("Could not dispatch " + what + " because user credentials are not configured");
        return {};
    }
    const auto* state = _playerState.Current();
    if (!state) return {};
    const std::int64_t userId = _credentials.UserId();
    Json payload = WorldAction::BeginPayload(KorvalinIdentityServiceExtensions::GetActionTimezone(_identity, userId), *state);
    // The state can belong to another user than the credentials do, and then its course must not
    // go into this user's action.
    if (state->UserId != userId) payload.Set("courseId", "");
    payload.Set("gemsActionPayload", GemsPayload(gemBoxId, obtainedGems));
    return WorldAction{userId, NewUuid(), type, WorldAction::ToWireTime(_clocks.Now()), std::move(payload)};
}

// A state that is loaded meanwhile could hold the gems or not.
void GemBoxActionService::Send(const WorldAction& action) {
    // The phase is read when the queue asks, not when the action is added, so a loading that
    // begins in between still holds it back.
    _actions.Add(action, {.OnTurn = [this] {
                     return _playerState.Status().Phase == PlayerStatePhase::Loading ? ActionTurn::Wait : ActionTurn::Send;
                 }});
}

// The present counter adds the gems itself when it hears of them; the next place's begins from the player state.
Task<> GemBoxActionService::CountAsync(std::int64_t gems) {
    co_await AtPhase(Phase::EndOfFrame, Ended());
    _playerState.AddGems(gems);
}
