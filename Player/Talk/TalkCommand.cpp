#include "Talk/TalkCommand.h"

#include "Foundation/Extensions.h"
#include "Npc/NpcKey.h"
#include "Talk/ConversationTerminal.h"
#include "Talk/TalkWorld.h"

#include <cstdio>
#include <iostream>
#include <sstream>

namespace {

struct Options {
    std::vector<NpcKey> Characters;
    std::optional<std::vector<int>> Choices;  // none: a person chooses
};

std::optional<Options> Parse(const std::vector<std::string>& arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        if (arguments[i] == "--choices" && i + 1 < arguments.size()) {
            options.Choices.emplace();
            std::istringstream numbers(arguments[++i]);
            for (std::string number; std::getline(numbers, number, ',');)
                options.Choices->push_back(TryParseInt(number).value_or(0));
            continue;
        }
        const auto character = NpcHelper::GetNpcKeyFromString(arguments[i]);
        if (character == NpcKey::None) return {};
        options.Characters.push_back(character);
    }
    return options.Characters.empty() ? std::nullopt : std::optional(std::move(options));
}

}  // namespace

int RunTalkCommand(const std::vector<std::string>& arguments) try {
    const auto options = Parse(arguments);
    if (!options) {
        std::fputs("talk CHARACTER... [--choices 1,2,1]    for example: talk bramwell\n", stderr);
        return 2;
    }
    TalkWorld world;
    ConversationTerminal terminal(world.Services(), options->Choices);
    for (const auto character : options->Characters) terminal.Talk(character);

    // A person may go on; what happened so far is remembered.
    for (std::string name; !options->Choices && terminal.Ask("Who next? (a name, or nothing to leave)", name) && !name.empty();) {
        const auto character = NpcHelper::GetNpcKeyFromString(name);
        if (character != NpcKey::None) terminal.Talk(character);
    }
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
