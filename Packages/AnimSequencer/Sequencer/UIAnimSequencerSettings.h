#pragma once
#include "AnimSequencer/Events/AuthoredEvent.h"
#include "AnimSequencer/Sequencer/LoopSettings.h"

#include <array>
#include <string>

struct UIAnimSequencerSettings {
    // The last three of each are the component's created, started and enabled callbacks. WithActivation waits for the first play.
    enum class CachingTriggers { WithActivation, OnCreate, OnStart, OnEnabled };
    enum class CreationTriggers { WithActivation, OnCreate, OnStart, OnEnabled };
    enum class ActivationTriggers { Never, OnCreate, OnStart, OnEnabled };
    enum class DisableBehaviours { None, Rewind, Skip };

    // What an editing tool shows in its compact view.
    static constexpr std::array<std::string_view, 3> SimpleFields{"Activation", "LoopSettings", "Delay"};

    CachingTriggers Caching = CachingTriggers::OnCreate;            // when the targets' original state is recorded
    CreationTriggers Creation = CreationTriggers::WithActivation;   // when the steps are compiled
    ActivationTriggers Activation = ActivationTriggers::OnEnabled;  // when it plays by itself
    DisableBehaviours DisableBehaviour = DisableBehaviours::None;
    bool ActivateOnBegin = true;     // every play but a backward one activates the sequencer's object
    bool DisableOnComplete = false;  // deactivates the object
    ::LoopSettings LoopSettings;
    bool IsIndependentUpdate = false;  // goes on while the game is paused
    AnimUpdateType UpdateType = AnimUpdateType::Normal;
    float Delay = 0;
    int LayoutGroupFrameDelay = 0;  // if positive, the triggers wait this many frames and one more, so that layout has settled
    std::string EventTag;
    AuthoredEvent OnSequenceStart, OnSequenceComplete, OnSequenceRewind;

    // For whoever plays the sequencer itself: it never starts by itself, and is compiled at its first play or at once.
    void PlayOnRequestOnly();
    void CompileEarlyAndPlayOnRequest();
    void ForbidOwnStart() {
        if (Activation != ActivationTriggers::Never) PlayOnRequestOnly();
    }
};

inline void UIAnimSequencerSettings::PlayOnRequestOnly() {
    Caching = CachingTriggers::WithActivation;
    Creation = CreationTriggers::WithActivation;
    Activation = ActivationTriggers::Never;
}

inline void UIAnimSequencerSettings::CompileEarlyAndPlayOnRequest() {
    Creation = CreationTriggers::OnCreate;
    Activation = ActivationTriggers::Never;
}
