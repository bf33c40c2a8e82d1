#pragma once
#include "Korvalin/AbstractKorvalinService.h"
#include "Messaging/BufferedStream.h"
#include "PlayerState/IPlayerStateReader.h"

class IKivoWorldNetwork;
class WorldActionQueue;

// Loads the learner's state and keeps the latest copy.
class IPlayerStateService : public IPlayerStateReader {
public:
    using Request = std::shared_ptr<IServiceRequest<PlayerStateSnapshot>>;

    // The last successful request while there is a state, else a new one.
    virtual Request EnsureLoaded() = 0;
    // The request that is under way, or a new one.
    virtual Request Refresh() = 0;
    // Something has changed at the backend, so a load that is under way has to be repeated.
    virtual void RefreshAfterChange() = 0;
    // What an action changed.
    virtual void ApplyLearnerStatePatch(const LearnerStatePatch& patch) = 0;
    // Gems that the learner has collected, whether the backend knows of them yet or not.
    virtual void AddGems(std::int64_t count) = 0;
};

class PlayerStateRoute final : public IServiceRoute<PlayerStateSnapshot> {
public:
    explicit PlayerStateRoute(std::int64_t userId) : _userId(userId) {}

    std::string BaseUrl() const override;
    ApiRouteDetails Details() const override;
    std::optional<float> TimeoutSeconds() const override { return 10.0f; }
    ServiceRequestResult<PlayerStateSnapshot> ParseResponse(int statusCode, const std::string& json) override;

private:
    const std::int64_t _userId;
};

class PlayerStateService final : public AbstractKorvalinService, public IPlayerStateService {
public:
    PlayerStateService(KorvalinServiceClient& client, IUserCredentialsStore& credentials, IKivoWorldNetwork& network,
                       WorldActionQueue& actions)
        : AbstractKorvalinService(client), _credentials(credentials), _network(network), _actions(actions) {}

    void Initialize() override;
    void Dispose() override;

    Request EnsureLoaded() override;
    Request Refresh() override;
    void RefreshAfterChange() override;
    void ApplyLearnerStatePatch(const LearnerStatePatch& patch) override;
    void AddGems(std::int64_t count) override;

    const PlayerStateSnapshot* Current() const override { return _current ? &*_current : nullptr; }
    const PlayerStateStatus& Status() const override { return _status; }
    ISubscriber<PlayerStateStatus>& OnStatusChanged() override { return _onStatusChanged; }
    ISubscriber<PlayerStateSnapshot>& OnStateChanged() override { return _onStateChanged; }
    ISubscriber<ProfileState>& OnProfileChanged() override { return _onProfileChanged; }
    ISubscriber<LearnerState>& OnLearnerStateChanged() override { return _onLearnerStateChanged; }
    ISubscriber<LanguageCourseProgression>& OnCourseProgressionChanged() override { return _onCourseProgressionChanged; }

private:
    Task<Request> LoadAsync();
    void OnRequestCompleted();
    void Commit(PlayerStateSnapshot snapshot);
    void Change(const LearnerStatePatch& patch);
    int UnconfirmedGems() const;
    void SetStatus(PlayerStateStatus status);
    void SetError(const std::string& message);

    IUserCredentialsStore& _credentials;
    IKivoWorldNetwork& _network;
    WorldActionQueue& _actions;
    std::optional<PlayerStateSnapshot> _current;
    Request _inFlight;
    bool _isOutdated = false;  // what is being loaded
    Request _lastSuccess;
    PlayerStateStatus _status;

    BufferedStream<PlayerStateStatus> _onStatusChanged{PlayerStateStatus()};
    BufferedStream<PlayerStateSnapshot> _onStateChanged;
    BufferedStream<ProfileState> _onProfileChanged;
    BufferedStream<LearnerState> _onLearnerStateChanged;
    BufferedStream<LanguageCourseProgression> _onCourseProgressionChanged;
};
