#include "Checks/Provocations.h"

#include "Look/Sight.h"

#include <algorithm>

namespace {

constexpr double LongestAftermathSeconds = 45;  // longer than any time-out

constexpr std::pair<Provocation, std::string_view> Consequences[] = {
    // The learner has left a talk that was still opening.
    {Provocation::Nothing, "SpeakingExercisePresenter: conversation initialization failed: *ancelled*"},

    {Provocation::Microphone, "BridgeSpeakingTranscriptProvider: *"},
    {Provocation::Microphone, "[Flashcards] The mic stopped capturing*"},

    {Provocation::Backend, "HTTP status * from *"},
    {Provocation::Backend, "*Server returned nothing*"},
    {Provocation::Backend, "Timeout was reached from *"},
    {Provocation::Backend, "*The backend was told to say this*"},
    {Provocation::Backend, "*The backend is under maintenance*"},
    {Provocation::Backend, "*KivoWorld network unavailable"},
    {Provocation::Backend, "*refused the WebSocket with HTTP status *"},
    {Provocation::Backend, "end of stream"},  // of a WebSocket that is cut while it opens
    {Provocation::Backend, "[Parlavo Conversation] terminated: *"},
    {Provocation::Backend, "SpeakingExercisePresenter: conversation *"},
    {Provocation::Backend, "Dialogue run failed: Unexpected dialogue content state at end of run: Options *"},
    {Provocation::Backend, "Dialogue run failed: Parlavo conversation did not initialize *"},
    {Provocation::Backend, "Failed to download sprite *"},
    {Provocation::Backend, "Failed to load the resting TV stills *"},
    {Provocation::Backend, "Failed to load TV images for key *"},
    {Provocation::Backend, "TtsService: failed to fetch pre-generated audio *"},
    {Provocation::Backend, "quest * action '*' failed"},
    {Provocation::Backend, "Ignored duplicate quest acquisition action *"},  // each step asks for it
    {Provocation::Backend, "Could not save $onboarding_step *"},
    // The player state could not be refreshed, or a picture not be fetched, and that shows only when it is needed.
    {Provocation::BackendInThisLaunch, "* succeeded but its patch was not applied *"},
    {Provocation::BackendInThisLaunch, "No sprite for *"},
};

}  // namespace

bool Provocations::IsRecent(Provocation provocation, double now) const {
    const auto last = _lastAt.find(provocation);
    return provocation == Provocation::Nothing || (last != _lastAt.end() && now - last->second < LongestAftermathSeconds);
}

bool Provocations::Explain(std::string_view error, double now) const {
    return std::ranges::any_of(Consequences,
                               [&](const auto& row) { return IsRecent(row.first, now) && MatchesPattern(error, row.second); });
}
