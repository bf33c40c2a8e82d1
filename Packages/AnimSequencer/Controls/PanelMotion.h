#pragma once
#include "AnimSequencer/Chains/FlowChain.h"
#include "AnimSequencer/Sequencer/AnimSequencer.h"
#include "Canvas/CanvasGroup.h"

// What a FlowTransition plays to show its panel (`isIn`) and to hide it. A transition is over as soon as its motion doesn't play.
class PanelMotion {
public:
    virtual ~PanelMotion() = default;
    virtual void Create() {}  // ahead of the first play
    virtual void Play(bool /*isIn*/) {}
    virtual bool IsPlaying(bool /*isIn*/) const { return false; }
    // The opposite one is about to begin, and must have the last word on the pose.
    virtual void CutShort(bool /*isIn*/) {}
};

class FadeMotion final : public PanelMotion {
public:
    FadeMotion(Ref<CanvasGroup> group, float inSeconds, float outSeconds)
        : _group(std::move(group)), _inSeconds(inSeconds), _outSeconds(outSeconds) {}
    ~FadeMotion() override { CutShort(true); }

    void Play(bool isIn) override;
    bool IsPlaying(bool) const override { return _fade && _fade->IsPlaying(); }
    void CutShort(bool isIn) override;

private:
    Ref<CanvasGroup> _group;
    float _inSeconds, _outSeconds;
    std::shared_ptr<ITweener> _fade;
};

// One sequencer to show it, and one to hide it.
class TwoSequencersMotion final : public PanelMotion {
public:
    TwoSequencersMotion(Ref<AnimSequencer> in, Ref<AnimSequencer> out) : _in(std::move(in)), _out(std::move(out)) {}

    void Create() override;
    void Play(bool isIn) override;
    bool IsPlaying(bool isIn) const override;
    void CutShort(bool isIn) override;

private:
    const Ref<AnimSequencer>& Of(bool isIn) const { return isIn ? _in : _out; }

    Ref<AnimSequencer> _in, _out;
};

// One sequencer, which hides the panel by playing backwards.
class YoyoMotion final : public PanelMotion {
public:
    explicit YoyoMotion(Ref<AnimSequencer> sequencer) : _sequencer(std::move(sequencer)) {}

    void Create() override;
    void Play(bool isIn) override;
    bool IsPlaying(bool) const override { return _sequencer && _sequencer->IsPlaying(); }
    void CutShort(bool isIn) override;

private:
    Ref<AnimSequencer> _sequencer;
};

class TwoChainsMotion final : public PanelMotion {
public:
    TwoChainsMotion(Ref<FlowChain> in, Ref<FlowChain> out) : _in(std::move(in)), _out(std::move(out)) {}

    void Play(bool isIn) override;
    bool IsPlaying(bool isIn) const override;
    void CutShort(bool isIn) override;

private:
    const Ref<FlowChain>& Of(bool isIn) const { return isIn ? _in : _out; }

    Ref<FlowChain> _in, _out;
};
