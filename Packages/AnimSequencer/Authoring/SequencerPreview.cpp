/*
 * Plays a sequence by setting its position once a frame, and passes a format upgrade on to its
 * steps.
 */
#include "AnimSequencer/Authoring/SequencerPreview.h"

Task<> SequencerPreview::PlayInEditor(AnimSequencer& sequencer, AnimSequencer::SequenceEventActions eventAction, float speed,
                                      CancelToken token) {
    using enum AnimSequencer::SequenceEventActions;
    if (!sequencer.Sequence()) co_return;
    // Both other actions and unknown ones play backward, from the end to 0.
    const bool isForward = eventAction == PlayFromStart || eventAction == PlayForward;
    float time = isForward ? 0 : sequencer.Duration();
    sequencer.EstimateDurations();
    while (isForward ? time < sequencer.Duration() : time > 0) {
        time += EditorUpdateDelta * (isForward ? speed : -speed);
        // Backward, the last move may overshoot: 0.005 - 0.01 gives -0.005, which is shown as 0
        // and ends the loop.
        sequencer.SetPosition(std::max(time, 0.0f));
        co_await NextFrame(token);
    }
}

void SequencerPreview::MigrateToSerializedReference(AnimSequencer& sequencer) {
    for (auto& step : sequencer.EditSteps())
        if (step) step->MigrateToSerializedReference();
}
