#include "Gems/GemBoxActionService.h"

#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "Network/IKivoWorldNetwork.h"
#include "Network/WorldActionRoute.h"
#include "PlayerState/KorvalinIdentityServiceExtensions.h"
#include "PlayerState/PlayerStateService.h"

#include <fmt/format.h>

GemBoxActionService::GemBoxActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network,
                                         const IUserCredentialsStore& credentials, const IKorvalinIdentityService& identity,
                                         IPlayerStateService& playerState, const Clocks& clocks,
                                         ISubscriber<GemBoxAcquiredSignal>& gemBoxAcquired,
                                         ISubscriber<GemsAcquiredSignal>& gemsAcquired)
    : AbstractKorvalinService(client),
      _network(network),
      _credentials(credentials),
      _identity(identity),
      _playerState(playerState),
      _clocks(clocks),
      _gemBoxAcquired(gemBoxAcquired),
      _gemsAcquired(gemsAcquired) {}

void GemBoxActionService::Initialize() {
    _gemBoxAcquired.Subscribe(*this, [this](const GemBoxAcquiredSignal& box) {
        Execute("gem_box_acquired", fmt::format("GemBoxAcquired Action for '{}'", box.GemBoxId), box.GemBoxId, nullptr);
    });
    _gemsAcquired.Subscribe(*this, [this](const GemsAcquiredSignal& gems) {
        Execute("gems_acquired", fmt::format("GemsAcquiredAction Action for '{} gems'", gems.GemTotal), gems.GemBoxId,
                gems.GemTotal);
    });
}

void GemBoxActionService::Execute(const std::string& type, const std::string& what, const std::string& gemBoxId,
                                  const Json& obtainedGems) {
    if (!_credentials.HasCredentials())
        return KivoWorldLog.Warning("Could not dispatch " + what + " because user credentials are not configured");
    const auto* state = _playerState.Current();
    if (!state) return;

    const std::int64_t userId = _credentials.UserId();
    Json payload = WorldAction::BeginPayload(KorvalinIdentityServiceExtensions::GetActionTimezone(_identity, userId), *state);
    if (state->UserId != userId) payload.Set("courseId", "");
    payload.Set("gemsActionPayload", Json::Object{{"gemId", gemBoxId}, {"obtainedGems", obtainedGems}});
    const WorldAction action{userId, NewUuid(), type, _clocks.Now(), std::move(payload)};
    ++_unanswered;
    _network.Execute<ActionResponse>(_client, std::make_shared<WorldActionRoute>(action), *this)
        ->OnComplete(*this, [this](IServiceRequest<ActionResponse>& request) {
            OnAnswered(request.Result().IsSuccess ? request.Result().Value().StatePatch.LearnerState.Gems : std::nullopt);
        });
}

// The counter of the next place begins from the player state. The present one has already counted every gem, and the responses
// come in any order, so only the highest number counts, and only after the last of them.
void GemBoxActionService::OnAnswered(std::optional<int> gems) {
    _mostGems = std::max(_mostGems, gems.value_or(0));
    if (--_unanswered > 0) return;
    const int most = std::exchange(_mostGems, 0);
    if (most > _playerState.Current()->LearnerState->Gems) _playerState.ApplyLearnerStatePatch({.Gems = most});
}
