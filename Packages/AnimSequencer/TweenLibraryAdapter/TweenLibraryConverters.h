/*
 * Translates the sequencer's kinds of loop and update into those of the engine's tweens.
 * TweenLibraryTween needs the first for SetLoops, TweenLibrarySequence the second for SetUpdate.
 */
#pragma once
#include "AnimSequencer/Abstraction/ITween.h"
#include "Tweens/TweenState.h"

// A number that is none of the kinds is the first one.
struct TweenLibraryLoopTypeConverter {
    static LoopKind ToTweenLibrary(AnimLoopType loopType) {
        switch (loopType) {
            case AnimLoopType::Yoyo:
                return LoopKind::Yoyo;
            case AnimLoopType::Incremental:
                return LoopKind::Incremental;
            default:
                return LoopKind::Restart;
        }
    }
};
struct TweenLibraryUpdateTypeConverter {
    static TweenPass ToTweenLibrary(AnimUpdateType updateType) {
        switch (updateType) {
            case AnimUpdateType::Late:
                return TweenPass::Late;
            case AnimUpdateType::Fixed:
                return TweenPass::Fixed;
            case AnimUpdateType::Manual:
                return TweenPass::Manual;
            // A kind that is added to AnimUpdateType plays in the normal pass until it gets a case
            // of its own.
            default:
                return TweenPass::Normal;
        }
    }
};
