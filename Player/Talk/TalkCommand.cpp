/*
 * Runs conversations from the command line: it parses the names and options, sets up a world and a
 * terminal, and plays the names in order. Without prepared choices it then asks a person for more
 * names, in the same world. The exit code is 2 for wrong usage or an unknown name among the
 * arguments, and 1 for an exception, such as a prepared choice that doesn't fit.
 */
#include "Talk/TalkCommand.h"

#include "Foundation/Extensions.h"
#include "Logging/LogOutputs.h"
#include "Logging/LogRecord.h"
#include "Talk/ConversationTerminal.h"
#include "Talk/TalkWorld.h"

#include <cstdio>
#include <iostream>
#include <sstream>

namespace {

struct Options {
    std::vector<std::string> Names;
    std::vector<std::string> Folders;
    std::optional<std::vector<int>> Choices;  // none: a person chooses
};

std::optional<Options> Parse(const std::vector<std::string>& arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        // As the last word, with no value after it, this option falls through to the check for a
        // leading dash, and the usage is shown. The same goes for --day.
        if (arguments[i] == "--choices" && i + 1 < arguments.size()) {
            options.Choices.emplace();
            std::istringstream numbers(arguments[++i]);
            // What isn't a number becomes 0, which no choice accepts: "1,x,2" gives 1, 0, 2 and
            // fails when the second choice comes up, not here.
            for (std::string number; std::getline(numbers, number, ',');)
                options.Choices->push_back(TryParseInt(number).value_or(0));
            continue;
        }
        if (arguments[i] == "--day" && i + 1 < arguments.size())
            options.Folders.push_back(arguments[++i]);
        else if (arguments[i].starts_with('-'))
            return {};
        else
            options.Names.push_back(arguments[i]);
    }
    // At least one name is needed, even if a person is there to give more.
    return options.Names.empty() ? std::nullopt : std::optional(std::move(options));
}

// Shows only warnings and errors, and only their messages, so that the conversation stays readable.
class Complaints final : public ILogOutput {
public:
    // Relies on the order of the levels, in which those above Warning are more severe.
    bool Accepts(const LogRecord& record) override { return record.Level >= LogLevel::Warning; }
    void Process(const LogRecord& record) override { std::cerr << record.Message << '\n'; }
};

}  // namespace

int RunTalkCommand(const std::vector<std::string>& arguments) try {
    const auto options = Parse(arguments);
    if (!options) {
        std::fputs("talk CHARACTER-OR-NODE... [--day FOLDER] [--choices 1,2,1]    for example: talk bramwell\n", stderr);
        return 2;
    }
    const auto complaints = std::make_shared<Complaints>();
    LogOutputs::Add(complaints);
    // Holds no object of its own: its deleter takes the output off the log on return and on an
    // exception alike. It is declared before the world and the terminal, so it goes after them,
    // and complaints from their destruction are still shown.
    const std::shared_ptr<void> untilTheEnd(complaints.get(), [complaints](void*) { LogOutputs::Remove(*complaints); });
    TalkWorld world(options->Folders);
    ConversationTerminal terminal(world.Services(), options->Choices);
    const auto talk = [&](const std::string& name) {
        // Done before each conversation, including those that a person adds later.
        world.WaitForBackend();
        return terminal.Talk(name);
    };
    // Stops at the first unknown name, so the names after it aren't played.
    if (!std::ranges::all_of(options->Names, talk)) return 2;

    // A person may go on; what happened so far is remembered.
    for (std::string name; !options->Choices && terminal.Ask("Who next? (a name, or nothing to leave)", name) && !name.empty();)
        talk(name);
    // Also reached after an unknown name typed by a person, since that loop ignores the result and
    // simply asks again.
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
