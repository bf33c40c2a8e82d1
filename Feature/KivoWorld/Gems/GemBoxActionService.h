#pragma once
#include "Gems/GemSignals.h"
#include "Korvalin/AbstractKorvalinService.h"
#include "Messaging/MessageChannel.h"

class Clocks;
class IKivoWorldNetwork;
class IKorvalinIdentityService;
class IPlayerStateService;
class IUserCredentialsStore;

// Reports each opened box and each collected gem to the backend, once. Of the responses it reads only the learner's gems.
class GemBoxActionService final : public AbstractKorvalinService {
public:
    GemBoxActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network, const IUserCredentialsStore& credentials,
                        const IKorvalinIdentityService& identity, IPlayerStateService& playerState, const Clocks& clocks,
                        ISubscriber<GemBoxAcquiredSignal>& gemBoxAcquired, ISubscriber<GemsAcquiredSignal>& gemsAcquired);

    void Initialize() override;

private:
    // `what` names the action in the warning that there are no credentials.
    void Execute(const std::string& type, const std::string& what, const std::string& gemBoxId, const Json& obtainedGems);
    void OnAnswered(std::optional<int> gems);

    IKivoWorldNetwork& _network;
    const IUserCredentialsStore& _credentials;
    const IKorvalinIdentityService& _identity;
    IPlayerStateService& _playerState;
    const Clocks& _clocks;
    ISubscriber<GemBoxAcquiredSignal>& _gemBoxAcquired;
    ISubscriber<GemsAcquiredSignal>& _gemsAcquired;
    int _unanswered = 0, _mostGems = 0;
};
