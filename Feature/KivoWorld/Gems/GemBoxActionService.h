#pragma once
#include "Gems/GemSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Network/WorldActionQueue.h"

#include <map>

class IKorvalinIdentityService;
class IPlayerStateService;

// Reports each opened box and each collected gem to the backend, and counts the gems into the learner's state. What still lies
// on the ground belongs to the learner too: it is collected for them when they leave, or when the world begins again.
class GemBoxActionService final : public Living, public IInitializable {
public:
    GemBoxActionService(WorldActionQueue& actions, const IUserCredentialsStore& credentials,
                        const IKorvalinIdentityService& identity, IPlayerStateService& playerState, const Clocks& clocks,
                        ISubscriber<GemBoxAcquiredSignal>& gemBoxAcquired, ISubscriber<GemsAcquiredSignal>& gemsAcquired)
        : _actions(actions),
          _credentials(credentials),
          _identity(identity),
          _playerState(playerState),
          _clocks(clocks),
          _gemBoxAcquired(gemBoxAcquired),
          _gemsAcquired(gemsAcquired) {}

    void Initialize() override;
    void CollectLooseGems();

private:
    void OnBoxOpened(const std::string& gemBoxId);
    void OnGemsCollected(const GemsAcquiredSignal& gems);
    // `what` names the action in the warning that there are no credentials.
    std::optional<WorldAction> Make(const std::string& type, const std::string& what, const std::string& gemBoxId,
                                    const Json& obtainedGems) const;
    void Send(const WorldAction& action);
    Task<> CountAsync(std::int64_t gems);

    WorldActionQueue& _actions;
    const IUserCredentialsStore& _credentials;
    const IKorvalinIdentityService& _identity;
    IPlayerStateService& _playerState;
    const Clocks& _clocks;
    ISubscriber<GemBoxAcquiredSignal>& _gemBoxAcquired;
    ISubscriber<GemsAcquiredSignal>& _gemsAcquired;
    std::map<std::string, WorldAction> _looseGems;  // by their box: the action that collects them all
};
