// The motions of what lies on the board besides the pieces.
#pragma once
#include "Animation/AbstractBoardTweenAnimation.h"
#include "Animation/BoardItemClipAnimation.h"
#include "Maths/Vector.h"

class BoardArrowView;
class BoardDecoration;
class CaptureFeedbackVectaController;

// An arrow grows from its tail.
class DecorationArrowDrawAnimation final : public AbstractBoardTweenAnimation {
public:
    BoardAnimationHandle Play(const BoardAnimationContext& context) override;

protected:
    void OnEnd() override;

private:
    Ref<BoardArrowView> _view;
    float _duration = 0.24f;

public:
    using Serialised = Extends<DecorationArrowDrawAnimation, AbstractBoardItemAnimation, &DecorationArrowDrawAnimation::_view,
                               &DecorationArrowDrawAnimation::_duration>;
};

class DecorationFadeAnimation final : public AbstractBoardTweenAnimation {
public:
    bool IsAmbient() const override { return true; }
    BoardAnimationHandle Play(const BoardAnimationContext& context) override { return Play(context, 0); }
    BoardAnimationHandle Play(const BoardAnimationContext& context, float delay);

protected:
    void OnEnd() override;

private:
    float _duration = 0.35f;

public:
    using Serialised = Extends<DecorationFadeAnimation, AbstractBoardItemAnimation, &DecorationFadeAnimation::_duration>;
};

// Swells and shrinks until somebody ends it. Dots come and go often, so one tween serves for all runs and is parked between them.
class DecorationPulseAnimation final : public AbstractBoardItemAnimation {
public:
    bool IsAmbient() const override { return true; }
    BoardAnimationHandle Play(const BoardAnimationContext& context) override { return Play(context, 0); }
    // Larger throughout by a part of a square.
    BoardAnimationHandle Play(const BoardAnimationContext& context, float extraScale);

protected:
    void OnCreated() override;
    void OnCancel() override { Park(); }
    void OnComplete() override;

private:
    void Park() const;
    void SetScale(float scale) const;

    float _minScale = 1.0f / 6, _maxScale = 5.0f / 24;
    float _extraScale = 0;
    float _duration = 0.5f;
    Tween _motion;

public:
    using Serialised = Extends<DecorationPulseAnimation, AbstractBoardItemAnimation, &DecorationPulseAnimation::_minScale,
                               &DecorationPulseAnimation::_maxScale, &DecorationPulseAnimation::_duration>;
};

// One sparkle of a burst: flies out, spins, shrinks and fades.
class DecorationSparkleFlightAnimation final : public AbstractBoardTweenAnimation {
public:
    struct Flight {
        Vector3 Start{0}, End{0};
        float Size = 1;
        float Rotation = 0;  // degrees
        float Alpha = 1;
    };

    bool IsAmbient() const override { return true; }
    BoardAnimationHandle Play(const BoardAnimationContext& context) override;
    BoardAnimationHandle Play(const BoardAnimationContext& context, const Flight& flight);
    void ApplyProgress(float progress);

protected:
    void OnEnd() override;

private:
    float _duration = 0.8f, _spinDegrees = -240;
    float _shrinkFalloff = 0.55f;  // the part of its size that it loses
    Flight _flight;

public:
    using Serialised =
        Extends<DecorationSparkleFlightAnimation, AbstractBoardItemAnimation, &DecorationSparkleFlightAnimation::_duration,
                &DecorationSparkleFlightAnimation::_spinDegrees, &DecorationSparkleFlightAnimation::_shrinkFalloff>;
};

// A flash with sparkles that fly to the places where they were authored.
class DecorationCelebrationAnimation final : public AbstractBoardItemAnimation {
public:
    bool IsAmbient() const override { return true; }
    BoardAnimationHandle Play(const BoardAnimationContext& context) override;
    // The sparkles have landed. The celebration's own clip says when; without that the burst never ends by itself.
    void PlayTail();

protected:
    void OnCreated() override;
    void OnSceneMessage(std::string_view method, const std::string& text) override;
    void OnCancel() override;
    void OnComplete() override;

private:
    struct BurstSparkle {
        Ref<BoardDecoration> Item;
        Vector2 Travel{0};
        DecorationSparkleFlightAnimation::Flight Flight;
        BoardAnimationHandle Handle;
    };
    Task<> Resolve(BoardAnimationHandle run);

    Ref<DecorationFadeAnimation> _flashFade;
    std::vector<Ref<BoardDecoration>> _sparkles;
    float _flashHoldAfterLanding = 0.17f;
    std::vector<BurstSparkle> _burst;
    BoardAnimationHandle _run, _tailHandle;
    bool _tailPlayed = false;

public:
    using Serialised =
        Extends<DecorationCelebrationAnimation, AbstractBoardItemAnimation, &DecorationCelebrationAnimation::_flashFade,
                &DecorationCelebrationAnimation::_sparkles, &DecorationCelebrationAnimation::_flashHoldAfterLanding>;
};

// The burst of a capture: the widget's own, and a clip that carries it.
class CaptureFeedbackVectaAnimation final : public BoardItemClipAnimation {
public:
    BoardAnimationHandle Play(const BoardAnimationContext& context) override;

private:
    Ref<CaptureFeedbackVectaController> _vecta;

public:
    using Serialised = Extends<CaptureFeedbackVectaAnimation, BoardItemClipAnimation, &CaptureFeedbackVectaAnimation::_vecta>;
};
