/*
 * Ties a sequencer into a chain by turning the calls that a step receives into calls on that
 * sequencer.
 */
#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"
#include "AnimSequencer/Sequencer/AnimSequencer.h"

// Plays a sequencer. Under ContinueAfterTime the chain goes on after that time, while the sequence may still play.
class MotionChainStep : public BaseChainStep {
public:
    // The method hides the class of the same name in here, hence the leading :: wherever the type
    // is meant.
    const Ref<::AnimSequencer>& AnimSequencer() const { return _animSequencer; }
    // Read when Play begins, so a sequence that is under way keeps its speed.
    void SetPlaybackSpeed(float speed) { _playbackSpeed = speed; }

    void Create() override;
    void Prepare() override;
    Task<> Play(SkipOverride skipSettings, float speed, ChainRun& run) override;
    void Skip(SkipOverride skipSettings) override;
    void Validate() override;
    void Reset() override;

private:
    ::AnimSequencer::SequenceEventActions _playDirection = ::AnimSequencer::SequenceEventActions::PlayFromStart;
    // May be null: Play then ends at once.
    Ref<::AnimSequencer> _animSequencer;
    // Multiplied with the speed that Play is given.
    float _playbackSpeed = 1;

public:
    using Serialised = Extends<MotionChainStep, BaseChainStep, &MotionChainStep::_playDirection, &MotionChainStep::_animSequencer,
                               &MotionChainStep::_playbackSpeed>;
};
