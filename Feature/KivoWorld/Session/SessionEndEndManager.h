/*
 * Declares the manager that takes the learner out of the world. Start subscribes it to quit
 * requests, finished surveys and completed quests, and from then on the signals drive it.
 * LeaveSession is the gradual way out and ExitSession the immediate one, and both set the same
 * flag.
 */
#pragma once
#include "Audio/IAudioLaneManager.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Quest/QuestSignals.h"
#include "Session/SessionSignals.h"
#include "Tasks/Task.h"

class EngioBridge;
class IFeatureGates;
class ISessionProgress;
class IWorldLevelIncreasedPresentationQueue;
struct HostPlatform;

// Has no operations of its own, since the work is started by signals.
class ISessionEndManager {
public:
    virtual ~ISessionEndManager() = default;
};

// Answers a request to leave the world: the survey if it is due, then the sound fades, then the host is told.
class SessionEndEndManager final : public ISessionEndManager, public IStartable, public Living {
public:
    SessionEndEndManager(IPublisher<ShowDifficultyTrackerSignal>& showSurvey,
                         ISubscriber<SessionQuitRequestedSignal>& quitRequests,
                         ISubscriber<DifficultyTrackerCompletedSignal>& surveyCompleted,
                         ISubscriber<QuestCompletedSignal>& questCompleted, ISessionProgress& progress,
                         IFeatureGates& featureGates, IWorldLevelIncreasedPresentationQueue& presentations, EngioBridge& bridge,
                         IMusicManager& music, IAmbienceManager& ambience, const HostPlatform& platform,
                         const CancelSource& activity)
        : _showSurvey(showSurvey),
          _quitRequests(quitRequests),
          _surveyCompleted(surveyCompleted),
          _questCompleted(questCompleted),
          _progress(progress),
          _featureGates(featureGates),
          _presentations(presentations),
          _bridge(bridge),
          _music(music),
          _ambience(ambience),
          _platform(platform),
          _activity(activity) {}
    // Quests completed before this call aren't counted towards the survey.
    void Start() override;

    // Only the first call counts, unless that leave is cancelled.
    void LeaveSession();
    // Tells the host at once, without survey, fade or session record. It doesn't check whether an
    // exit was already requested, so each call reaches the host.
    void ExitSession();

private:
    // Serves both as the length of the fade and as the wait for it, so the sound is gone before
    // the host is told.
    static constexpr float LeaveFadeSeconds = 1;
    static constexpr std::size_t NumQuestsToCompleteForDifficultyTracker = 2;

    void OnQuitRequested(const SessionQuitRequestedSignal& request);
    // Catches standard exceptions from the fade and the handoff, because its caller forgets the
    // task and couldn't handle them.
    Task<> LeaveAsync();
    Task<> FadeAudioAsync(CancelToken token);

    IPublisher<ShowDifficultyTrackerSignal>& _showSurvey;
    ISubscriber<SessionQuitRequestedSignal>& _quitRequests;
    ISubscriber<DifficultyTrackerCompletedSignal>& _surveyCompleted;
    ISubscriber<QuestCompletedSignal>& _questCompleted;
    ISessionProgress& _progress;
    IFeatureGates& _featureGates;
    IWorldLevelIncreasedPresentationQueue& _presentations;
    EngioBridge& _bridge;
    IMusicManager& _music;
    IAmbienceManager& _ambience;
    const HostPlatform& _platform;
    // Kept as a token, which LeaveAsync links with the presentations' token anew for each leave.
    const CancelToken _activity;

    // In order of completion. The size decides whether the survey is due, and the whole list is
    // published with it.
    std::vector<std::string> _questsCompletedThisSession;  // instance ids
    // Taken from the latest quit request, and still needed when the survey delays the leave.
    bool _audioAlreadyFaded = false;
    // Blocks further calls of LeaveSession, and is reset only when a leave is cancelled.
    bool _exitRequested = false;
};
