#include "Conversation/ScriptedTalk.h"

#include <algorithm>

std::size_t ConversationScript::StepAfter(std::size_t step, const Answer& answer) const {
    return answer.Next.empty() ? step + 1 : std::size_t(std::ranges::find(Steps, answer.Next, &Step::Name) - Steps.begin());
}

TalkTurn ScriptedTalk::Hear(const SpokenText& said) {
    const auto& step = _script.Steps[_step];
    const auto answer = std::ranges::find_if(step.Answers, [&](const ConversationScript::Answer& one) {
        return one.Hears.empty() || std::ranges::any_of(one.Hears, [&](const auto& phrase) { return said.Mentions(phrase); });
    });
    if (answer == step.Answers.end())
        return _misses < step.Help.size() ? TalkTurn{{step.Help[_misses++]}} : TalkTurn{.Conclusion = TalkTurn::Failed};

    _misses = 0;
    if (!answer->Conclusion) _step = _script.StepAfter(_step, *answer);
    return {answer->Says, answer->Conclusion, answer->ConclusionPayload, answer->Error};
}
