#include "Gems/GemBoxActionService.h"

#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "Network/KivoWorldNetwork.h"
#include "Network/WorldActionRoute.h"
#include "PlayerState/IPlayerStateReader.h"
#include "PlayerState/KorvalinIdentityServiceExtensions.h"

#include <fmt/format.h>

GemBoxActionService::GemBoxActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network,
                                         const IUserCredentialsStore& credentials, const IKorvalinIdentityService& identity,
                                         const IPlayerStateReader& playerState, const Clocks& clocks,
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
    _network.Execute<ActionResponse>(_client, std::make_shared<WorldActionRoute>(action), *this);
}
