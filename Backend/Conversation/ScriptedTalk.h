#pragma once
#include "Conversation/ITalk.h"

// A conversation as it is authored; docs/writing-a-day.md has an example.
struct ConversationScript {
    // Something that the learner may say, and what comes of it.
    struct Answer {
        std::vector<std::string> Hears;  // one of these words or phrases; none: anything
        std::vector<std::string> Says;
        std::string Next;  // the name of a step; empty: the one that follows
        std::optional<int> Conclusion;
        std::string ConclusionPayload;
        std::string Error;
    };

    // One question of the character.
    struct Step {
        std::string Name;
        std::vector<Answer> Answers;    // the one that is heard best is taken, and the first of equals
        std::vector<std::string> Help;  // one for each time that none fits; after the last, the talk has failed
    };

    // Whom it is for. What is left empty fits anything.
    std::string Node, ResourceId, Character, Language;

    std::string Goal;
    std::string Opening;
    std::vector<Step> Steps;

    // The number of the step that an answer in that step leads to; Steps.size() if there is none.
    std::size_t StepAfter(std::size_t step, const Answer& answer) const;
};

// Follows a script from step to step.
class ScriptedTalk final : public ITalk {
public:
    explicit ScriptedTalk(const ConversationScript& script) : _script(script) {}

    std::string Goal() const override { return _script.Goal; }
    TalkTurn Open() override { return {{_script.Opening}}; }
    TalkTurn Hear(const SpokenText& said) override;

private:
    const ConversationScript& _script;
    std::size_t _step = 0, _misses = 0;
};
