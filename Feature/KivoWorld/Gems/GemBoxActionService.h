#pragma once
#include "Gems/GemSignals.h"
#include "Korvalin/AbstractKorvalinService.h"
#include "Messaging/MessageChannel.h"

class Clocks;
class IKivoWorldNetwork;
class IKorvalinIdentityService;
class IPlayerStateReader;
class IUserCredentialsStore;

// Reports each opened box and each collected gem to the backend, once, and doesn't read the response.
class GemBoxActionService final : public AbstractKorvalinService {
public:
    GemBoxActionService(KorvalinServiceClient& client, IKivoWorldNetwork& network, const IUserCredentialsStore& credentials,
                        const IKorvalinIdentityService& identity, const IPlayerStateReader& playerState, const Clocks& clocks,
                        ISubscriber<GemBoxAcquiredSignal>& gemBoxAcquired, ISubscriber<GemsAcquiredSignal>& gemsAcquired);

    void Initialize() override;

private:
    // `what` names the action in the warning that there are no credentials.
    void Execute(const std::string& type, const std::string& what, const std::string& gemBoxId, const Json& obtainedGems);

    IKivoWorldNetwork& _network;
    const IUserCredentialsStore& _credentials;
    const IKorvalinIdentityService& _identity;
    const IPlayerStateReader& _playerState;
    const Clocks& _clocks;
    ISubscriber<GemBoxAcquiredSignal>& _gemBoxAcquired;
    ISubscriber<GemsAcquiredSignal>& _gemsAcquired;
};
