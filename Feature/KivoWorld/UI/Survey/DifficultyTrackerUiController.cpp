/*
 * Runs the survey from request to completion. A request fills the view with the first question,
 * and each submitted answer is tracked before the next step is chosen. "Too hard" puts a second
 * set of options into the same view, while any other answer publishes the completed signal. The
 * quest ids of the request are kept, so that each tracking event of the survey carries them.
 */
#include "UI/Survey/DifficultyTrackerUiController.h"

#include "Tracking/DifficultyTrackerTrackingEvent.h"

#include <fmt/format.h>

namespace {

using Tags = DifficultyTrackerTags;
using enum DifficultyTrackerButtonType;

// Shown in this order. The second list is asked only after TooHard.
const std::vector<DifficultyTrackerOption> DifficultyOptions{
    {DifficultyOption::TooEasy, Tags::TooEasyLineId, Primary},
    {DifficultyOption::JustRight, Tags::JustRightLineId, Primary},
    {DifficultyOption::TooHard, Tags::TooHardLineId, Primary},
};
const std::vector<DifficultyTrackerOption> DifficultyTypeOptions{
    {DifficultyOption::DidntUnderstand, Tags::DidntUnderstandLineId, Secondary},
    {DifficultyOption::Misheard, Tags::MisheardLineId, Secondary},
    {DifficultyOption::DidntKnowWhatToSay, Tags::DidntKnowWhatToSayLineId, Secondary},
    {DifficultyOption::DidntKnowWhatToDo, Tags::DidntKnowWhatToDoLineId, Secondary},
    {DifficultyOption::Other, Tags::OtherLineId, Secondary},
};

// In the order of DifficultyOption.
constexpr std::array TrackedAnswers{
    "TOO_EASY", "JUST_RIGHT", "TOO_HARD", "DIDNT_UNDERSTAND", "MISHEARD", "DIDNT_KNOW_WHAT_TO_SAY", "DIDNT_KNOW_WHAT_TO_DO",
    "OTHER"};

}  // namespace

void DifficultyTrackerUiController::Construct(IDialogueLineLookup& lines, IKivoWorldTrackingCoordinator& tracking,
                                              IPublisher<DifficultyTrackerCompletedSignal>& completed,
                                              ISubscriber<ShowDifficultyTrackerSignal>& showRequests,
                                              const IWorldLevelIncreasedPresentationQueue& presentations,
                                              const CancelSource& activity) {
    _lines = &lines;
    _tracking = &tracking;
    _completed = &completed;
    _showRequests = &showRequests;
    _presentations = &presentations;
    _activity = activity;
}

// Uses what Construct stored, so Construct has to come first.
void DifficultyTrackerUiController::OnStarted() {
    _showRequests->Subscribe(*this, [this](const auto& request) { Show(request); });
    _view->OnOptionSubmitted.Subscribe(*this, [this](const auto& option) { HandleOptionSubmitted(option.DifficultyOption); });
}

void DifficultyTrackerUiController::Show(const ShowDifficultyTrackerSignal& request) {
    _completedQuestIds = request.CompletedQuestIds;
    // The question is filled in before the view is displayed, so the learner doesn't see an empty
    // sheet or the previous question.
    Ask(Tags::TitleLineId, DifficultyOptions);
    _tracking->Track(DifficultyTrackerTrackingEvent::SurveyShown(_completedQuestIds));
    _view->Show();
    // If the presentation token is cancelled, the survey is taken down without an answer and
    // without the completed signal. Nothing is done once the activity itself is cancelled or the
    // view is gone.
    _leaveCancelled.Watch(_presentations->PresentationToken(), [this] {
        if (_view && !_activity.IsCancelled()) _view->Hide();
    });
}

// Looks up the texts here and hands the view finished strings. Both button texts go along each
// time, because the view picks between them as the selection changes.
void DifficultyTrackerUiController::Ask(const std::string& titleLineId, const std::vector<DifficultyTrackerOption>& options) {
    const auto text = [this](const std::string& lineId) { return _lines->GetLocalizedLine(lineId).Text; };
    std::vector<DifficultyTrackerOptionDisplayData> shown;
    for (const auto& option : options) shown.push_back({option, text(option.ButtonText)});
    _view->SubmitOptions(text(titleLineId), text(Tags::ButtonContinueLineId), text(Tags::ButtonSubmitLineId), shown);
}

// Serves both questions. For example, TooHard is tracked and leads to the reasons; Misheard then
// comes back through the same event, is tracked and completes the survey. The reasons can't lead
// to a further question, since TooHard isn't among them.
void DifficultyTrackerUiController::HandleOptionSubmitted(DifficultyOption option) {
    Track(option);
    if (option == DifficultyOption::TooHard) return Ask(Tags::TypeTitleLineId, DifficultyTypeOptions);
    _completed->Publish({});
}

void DifficultyTrackerUiController::Track(DifficultyOption option) {
    const auto index = std::size_t(option);
    // Catches an enum value that was added without a name in the table. With eight names, Other
    // (7) is the last that passes.
    if (index >= TrackedAnswers.size())
        throw std::out_of_range(fmt::format("Tracking not yet supported for type {}", int(option)));
    const char* answer = TrackedAnswers[index];
    // The comparison relies on the enum's order: TooHard (2) is sent as "TOO_HARD" with the
    // submitted event, Misheard (4) as "MISHEARD" with the reason event.
    _tracking->Track(option <= DifficultyOption::TooHard
                         ? DifficultyTrackerTrackingEvent::SurveySubmitted(answer, _completedQuestIds)
                         : DifficultyTrackerTrackingEvent::SurveyReasonSubmitted(answer, _completedQuestIds));
}
