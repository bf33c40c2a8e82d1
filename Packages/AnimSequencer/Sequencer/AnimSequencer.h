#pragma once
#include "AnimSequencer/Abstraction/ISequence.h"
#include "AnimSequencer/Authoring/SequencerNotes.h"
#include "AnimSequencer/Sequencer/AnimSequencerStep.h"
#include "AnimSequencer/Sequencer/UIAnimSequencerSettings.h"
#include "Scene/IFileReadListener.h"

#include <optional>

class CompiledSteps;

// Plays a list of timed steps, by default whenever it is enabled.
//
//   {"type": "FlowMotion", "steps": [
//       {"target": "Card", "duration": 0.4,
//        "actions": [{"type": "Scale", "from": [0, 0, 1], "to": [1, 1, 1], "ease": "OutBack"}]},
//       {"target": "Card/Title", "flow": "Join", "delay": 0.2, "duration": 0.2,
//        "actions": [{"type": "Alpha", "from": 0, "to": 1}]}]}
//
// Caching records how the targets originally were. Creating compiles the steps into one sequence (CompiledSteps.h), which every
// later play uses again. SequencerEvents.h plays sequencers by their tag.
class AnimSequencer : public Component, public SequencerNotes, public IFileReadListener {
public:
    enum class SequenceEventActions { PlayFromStart, PlayFromEnd, PlayForward, PlayBackwards };
    using StepList = std::vector<std::optional<FlowMotionStep>>;

    UIAnimSequencerSettings Settings;

    // What plays is a copy of the steps, so they can be changed at any time. The next play takes the changes over.
    const StepList& Steps() const { return _steps; }
    StepList& EditSteps();

    void Cache(bool force);
    void Create(bool invokeReset);
    void Prepare();  // shows the starting pose
    void RestoreToOriginalState();
    void Clean();  // restores the targets and forgets the cache and the sequence

    void PlayFromStart(float timeScale = 1);
    void PlayFromEnd(float timeScale = 1);
    void PlayForward(float timeScale = 1);
    void PlayBackwards(float timeScale = 1);
    void TriggerFromEvent(SequenceEventActions eventAction, float speed);
    void TriggerFromEvent(SequenceEventActions eventAction) { TriggerFromEvent(eventAction, 1); }
    // Ends when the sequence no longer plays.
    Task<> PlayRoutine(SequenceEventActions eventAction, float speed, CancelToken token);
    void Pause();
    void Rewind(bool includeDelay);
    // Jumps to the end and fires the callbacks on the way. A later play takes back a skip that still waits.
    void Skip(bool waitForEndOfLoop = false);
    // These two pose the targets and fire nothing. An endless sequence ends with its tenth loop.
    void SetPosition(float seconds);
    void JumpToEnd();
    std::shared_ptr<ITweener> DOPosition(float position, float duration);

    bool IsCached() const { return _isCached; }
    bool IsCreated() const { return _isCached && _sequence && _sequence->IsAlive(); }
    bool IsSkipped() const { return _isSkipped; }
    bool IsPlaying() const {
        return _sequence && _sequence->IsPlaying() && (_sequence->IsBackwards() || !_sequence->IsComplete());
    }
    bool IsPlayingForwards() const { return IsPlaying() && !_sequence->IsBackwards(); }
    bool IsPlayingBackwards() const { return IsPlaying() && _sequence->IsBackwards(); }
    ISequence* Sequence() const { return _sequence.get(); }
    void SetSequence(std::shared_ptr<ISequence> sequence);  // ends the one before

    float Time() const { return _sequence ? _sequence->FullPosition() : 0; }
    float Duration() const { return _duration; }  // with the delay and all loops; an endless sequence counts ten
    float DurationOneLoop() const { return _durationOneLoop; }
    void SetDuration(float seconds) { _duration = seconds; }
    void SetDurationOneLoop(float seconds) { _durationOneLoop = seconds; }
    // How much of that has played, without the delay. At the very end it is 0 again.
    float Progress() const { return ProgressOver(_duration); }
    float ProgressOneLoop() const { return ProgressOver(_durationOneLoop); }
    void EstimateDurations();  // without compiling

    void OnFileRead() override { EstimateDurations(); }

protected:
    void OnCreated() override { RunTriggers(UIAnimSequencerSettings::ActivationTriggers::OnCreate); }
    void OnStarted() override { RunTriggers(UIAnimSequencerSettings::ActivationTriggers::OnStart); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void RunTriggers(UIAnimSequencerSettings::ActivationTriggers moment);
    void AfterLayout(const Lifetime& owner, std::function<void()> action);
    Task<> CallDelayed(int frames, std::function<void()> action, CancelToken token);
    void DoCache();
    void DropSequence();
    void SetDurations(float oneLoop);
    float ProgressOver(float seconds) const;
    void ActivateOnBegin();
    ISequence& BeginPlay(float timeScale);
    void SkipNow();
    Task<> SkipAtEndOfLoop(CancelToken token);

    StepList _steps;
    float _duration = 0, _durationOneLoop = 0;

    std::shared_ptr<CompiledSteps> _compiled;
    std::shared_ptr<ISequence> _sequence;
    Subscription _deactivation;
    Lifetime _triggers{*this}, _delayedCaching{*this}, _delayedSkip{*this};
    bool _isCached = false, _isSkipped = false, _isActivating = false;

    using Self = AnimSequencer;

public:
    using Serialised = Extends<Self, SequencerNotes, &Self::Settings, &Self::_steps, &Self::_duration, &Self::_durationOneLoop>;
};

// The sequencer that scenes use.
class FlowMotion final : public AnimSequencer {
public:
    bool IsTimelineImplemented() const override { return true; }
};
