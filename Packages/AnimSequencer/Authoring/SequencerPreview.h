#pragma once
#include "AnimSequencer/Sequencer/AnimSequencer.h"

// What editing tools do with a sequencer.
struct SequencerPreview {
    static inline float EditorUpdateDelta = 0.01f;  // seconds that a preview moves in each frame

    // Moves the sequence by hand, from one end to the other.
    static Task<> PlayInEditor(AnimSequencer& sequencer, AnimSequencer::SequenceEventActions eventAction, float speed,
                               CancelToken token);
    // Gives steps of older files their actions in the present form.
    static void MigrateToSerializedReference(AnimSequencer& sequencer);
};
