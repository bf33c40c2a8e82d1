/*
 * Builds the title as three stacked copies of the same letters and moves them by switching
 * classes. SetText rebuilds the letters with rising transition delays and returns to Hidden;
 * SetPhase then adds the class of each phase. Transition ends come back through one handler, which
 * settles letters as they arrive and reports the end of the pop.
 */
#include "UI/Components/AnimatedTitle.h"

#include "Elements/StyleValueParser.h"
#include "UI/TextCharacters.h"

#include <algorithm>

namespace {

constexpr auto Entering = "animated-title--entering", Popping = "animated-title--popping", Exiting = "animated-title--exiting";
constexpr auto Settled = "animated-title__text--settled";

}  // namespace

AnimatedTitle::AnimatedTitle() {
    AddClass("animated-title");
    for (const std::string layer : {"animated-title__backdrop", "animated-title__outline", "animated-title__fill"}) {
        const auto& added = _layers.emplace_back(AddNew());
        added->SetName(layer + "--layer");
        added->AddClass("animated-title__letters");
        added->AddClass(layer);
    }
    On<TransitionEndEvent>(*this, [this](TransitionEndEvent& event) { OnTransitionEnd(event); });
}

void AnimatedTitle::SetText(const std::string& text) {
    _text = text;
    _phase = Phase::Hidden;
    for (const auto* phase : {Entering, Popping, Exiting}) RemoveClass(phase);
    _letters.clear();

    const auto characters = SplitCharacters(text);
    // "Nice work!" has 10 units, so 0.26 / 9 is above 0.02 and the last letter waits 9 * 0.02 =
    // 0.18 s. At 27 units the step drops to 0.01 and the last waits 0.26 s. The floor of 1 avoids
    // dividing by zero for a single letter.
    const float stagger = std::min(LetterStaggerSeconds, MaxStaggerSeconds / float(std::max(CountUtf16Units(text) - 1, 1)));
    for (const auto& layer : _layers) {
        layer->Clear();
        std::shared_ptr<Element> word;
        bool wasBlank = true;
        for (std::size_t i = 0; i < characters.size(); ++i) {
            // A blank closes its word and stays in it: "Nice work!" becomes "Nice " and "work!".
            if (wasBlank || !word) {
                word = layer->AddNew();
                word->AddClass("animated-title__word");
            }
            const auto& letter = _letters.emplace_back(word->AddNew<LabelElement>(characters[i]));
            letter->AddClass("animated-title__text");
            letter->SetRichText(false);
            // The index restarts in each layer, so the three copies of a letter move together.
            letter->Set<&Style::TransitionDelay>({float(i) * stagger});
            wasBlank = EndsInWhiteSpace(characters[i]);
        }
    }
}

void AnimatedTitle::SetPhase(Phase phase) {
    // Rebuilding the letters also drops their delays and settled classes.
    if (phase == Phase::Hidden) return SetText(_text);
    _phase = phase;
    if (phase == Phase::Entering) return AddClass(Entering);
    // Without this the letters would pop one after the other, as they entered.
    for (const auto& letter : _letters) letter->Clear<&Style::TransitionDelay>();
    AddClass(phase == Phase::Popping ? Popping : Exiting);
}

void AnimatedTitle::OnTransitionEnd(const TransitionEndEvent& event) {
    // Listening to the fill alone keeps the other two layers from raising the event as well.
    if (_phase == Phase::Popping && event.Target == _layers.back().get()) PopAnimationEnded.Raise();
    const auto isLetter = [&](const auto& letter) { return letter.get() == event.Target; };
    if (_phase == Phase::Entering && std::ranges::any_of(_letters, isLetter)) event.Target->AddClass(Settled);
}

bool AnimatedTitle::SetAttribute(std::string_view name, const std::string& value) {
    // Takes effect at the next SetText, where the delays are worked out.
    if (name == "letter-stagger-seconds") return ParseStyleValue(value, LetterStaggerSeconds);
    if (name == "max-stagger-seconds") return ParseStyleValue(value, MaxStaggerSeconds);
    return Element::SetAttribute(name, value);
}
