#pragma once
#include <filesystem>
#include <string>
#include <vector>

// The way through one quest, from the file "<key>.answers" beside its script. docs/writing-a-day.md describes it.
struct AnswerKey {
    struct Step {
        enum class Verb { Visit, Choose, Say, Find, Tap };
        Verb Does;
        std::string What;
    };

    // Those of the tutorial and of every day. Throws for a quest without one.
    static std::vector<AnswerKey> ReadAll(const std::filesystem::path& content);

    std::string Folder;  // "Days/01-Bread"
    std::string Quest;   // empty in the key that leads from one step of the tutorial to the next
    std::string Giver;
    std::string Task;  // as the quest list shows it; empty for a chat
    std::vector<Step> Steps;
};
