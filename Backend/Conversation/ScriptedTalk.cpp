#include "Conversation/ScriptedTalk.h"

#include <algorithm>
#include <limits>

namespace {

using Answer = ConversationScript::Answer;

constexpr int NotHeard = std::numeric_limits<int>::max();

// In the phrase that is heard best.
int CountWrongLetters(const Answer& answer, const SpokenText& said) {
    int fewest = answer.Hears.empty() ? NotHeard - 1 : NotHeard;  // anything will do, if no other answer fits
    for (const auto& phrase : answer.Hears)
        if (const auto mention = said.Find(phrase)) fewest = std::min(fewest, mention->WrongLetters);
    return fewest;
}

}  // namespace

std::size_t ConversationScript::StepAfter(std::size_t step, const Answer& answer) const {
    return answer.Next.empty() ? step + 1 : std::size_t(std::ranges::find(Steps, answer.Next, &Step::Name) - Steps.begin());
}

TalkTurn ScriptedTalk::Hear(const SpokenText& said) {
    const auto& step = _script.Steps[_step];
    // "Yo estoy bien" is only a letter away from "no estoy bien", but it holds all of "bien".
    const auto wrongLetters = [&](const Answer& answer) { return CountWrongLetters(answer, said); };
    const auto answer = std::ranges::min_element(step.Answers, {}, wrongLetters);
    if (answer == step.Answers.end() || wrongLetters(*answer) == NotHeard)
        return _misses < step.Help.size() ? TalkTurn{{step.Help[_misses++]}} : TalkTurn{.Conclusion = TalkTurn::Failed};

    _misses = 0;
    if (!answer->Conclusion) _step = _script.StepAfter(_step, *answer);
    return {answer->Says, answer->Conclusion, answer->ConclusionPayload, answer->Error};
}
