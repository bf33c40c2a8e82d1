/*
 * Connects the survey's view with the signals that request and complete it. It is idle until a
 * request arrives, and then stays in step with the view through the option event alone. The
 * services are held as plain pointers, so they must outlive this component.
 */
#pragma once
#include "Dialogue/IDialogueLineLookup.h"
#include "Messaging/MessageChannel.h"
#include "Session/SessionSignals.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Survey/DifficultyTrackerView.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

// Asks a leaving learner how hard the session was and, if too hard, why. The answers go to analytics.
class DifficultyTrackerUiController final : public Component {
public:
    // Must run before OnStarted, which subscribes through these pointers.
    void Construct(IDialogueLineLookup& lines, IKivoWorldTrackingCoordinator& tracking,
                   IPublisher<DifficultyTrackerCompletedSignal>& completed,
                   ISubscriber<ShowDifficultyTrackerSignal>& showRequests,
                   const IWorldLevelIncreasedPresentationQueue& presentations, const CancelSource& activity);

protected:
    void OnStarted() override;

private:
    void Show(const ShowDifficultyTrackerSignal& request);
    void Ask(const std::string& titleLineId, const std::vector<DifficultyTrackerOption>& options);
    void HandleOptionSubmitted(DifficultyOption option);
    // Throws std::out_of_range for an option without a tracked name, in which case neither a
    // second question nor the completed signal follows.
    void Track(DifficultyOption option);

    Ref<DifficultyTrackerView> _view;

    IDialogueLineLookup* _lines = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    IPublisher<DifficultyTrackerCompletedSignal>* _completed = nullptr;
    ISubscriber<ShowDifficultyTrackerSignal>* _showRequests = nullptr;

    const IWorldLevelIncreasedPresentationQueue* _presentations = nullptr;
    CancelToken _activity;

    // From the latest request; replaced when the next one arrives.
    std::vector<std::string> _completedQuestIds;
    CancelCallback _leaveCancelled;  // by a course reset, after which the world goes on

public:
    using Serialised = Members<DifficultyTrackerUiController, &DifficultyTrackerUiController::_view>;
};
