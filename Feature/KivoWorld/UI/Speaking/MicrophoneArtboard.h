#pragma once
#include "Widgets/VectaArtboard.h"

// The round microphone button, and in flashcards a smaller one beside it that skips the card. It shows a microphone while it
// waits for a tap, dancing bars while it listens, and three dots while the answer is on its way.
class MicrophoneArtboard final : public VectaArtboard {
public:
    MicrophoneArtboard();

    void Draw(VectorPainter& painter) override;
    Rect DrawnArea() const override;
    void OnPointerDown(Vector2 point) override;
    std::vector<VectaPart> Parts() const override;

private:
    enum class Look { Waiting, Listening, Thinking, Disabled };

    void Show(Look look);
    void KeepMoving(int change);
    bool TakesTaps() const { return _look == Look::Waiting || _look == Look::Listening; }
    bool HasSkipButton() const;

    void DrawRipples(VectorPainter& painter) const;
    void DrawMicButton(VectorPainter& painter) const;
    void DrawBars(VectorPainter& painter) const;
    void DrawDots(VectorPainter& painter) const;
    void DrawSkipButton(VectorPainter& painter) const;
    float Sunk(Moment pressed) const;

    VectaProperties& _model = AddViewModel();
    VectaEnum& _layout;
    VectaNumber& _level;
    VectaTrigger &_micPressed, &_skipPressed;
    Look _look = Look::Waiting;
    int _changes = 0;
    Moment _changedAt = Never, _micPressedAt = Never, _skipPressedAt = Never;
};
