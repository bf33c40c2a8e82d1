#pragma once
#include "Elements/LabelElement.h"
#include "Messaging/Event.h"

// A title whose letters fly in one after the other, pop together and leave. It is drawn in three layers, one above the other.
class AnimatedTitle final : public Element {
public:
    enum class Phase { Hidden, Entering, Popping, Exiting };

    AnimatedTitle();
    const std::string& Text() const { return _text; }
    void SetText(const std::string& text);
    void SetPhase(Phase phase);

    float LetterStaggerSeconds = 0.02f, MaxStaggerSeconds = 0.26f;
    bool SetAttribute(std::string_view name, const std::string& value) override;

    Event<> PopAnimationEnded;

private:
    void OnTransitionEnd(const TransitionEndEvent& event);

    std::string _text;
    Phase _phase = Phase::Hidden;
    std::vector<std::shared_ptr<Element>> _layers;  // the fill is the last
    std::vector<std::shared_ptr<LabelElement>> _letters;
};
