/*
 * Builds the answer keys from the content folder, the onboarding first, then the quests of the
 * tutorial and of each day. A key joins what the outline says of a quest with the task from its
 * script and the steps from its answers. A missing file or a malformed step throws, which stops a
 * run before its first day.
 */
#include "Play/AnswerKey.h"

#include "Records/EnumNames.h"
#include "Records/TextCase.h"
#include "World/DayBuilder.h"

#include <fstream>

#include <fmt/format.h>

namespace {

std::vector<AnswerKey::Step> ReadSteps(const std::filesystem::path& path) {
    using Verb = AnswerKey::Step::Verb;
    std::ifstream file(path);
    if (!file) throw std::runtime_error("The answer key " + path.string() + " is missing");
    std::vector<AnswerKey::Step> steps;
    // Skipping white space before each line also passes over indentation and empty lines.
    for (std::string line; std::getline(file >> std::ws, line);) {
        if (line.starts_with("//")) continue;
        // In "verb  some words" blank is 4 and rest is 6, so extra blanks are dropped. A verb
        // alone leaves rest at npos and is refused below.
        const auto blank = line.find(' '), rest = line.find_first_not_of(' ', blank);
        const auto verb = EnumFromName<Verb>(line.substr(0, blank), true);
        if (!verb || rest == line.npos) throw std::runtime_error(fmt::format("{}: \"{}\" is no step", path.string(), line));
        steps.push_back({*verb, line.substr(rest)});
    }
    return steps;
}

// The words in front of the tags, on the line of the script that describes the quest.
std::string ReadTask(const std::filesystem::path& script, const std::string& quest) {
    std::ifstream file(script);
    // A script that can't be opened yields no lines and so ends at the same error.
    for (std::string line; std::getline(file >> std::ws, line);)
        if (line.contains("#line:" + quest + "_desc")) return line.substr(0, line.find(" #"));
    throw std::runtime_error(script.string() + " doesn't describe its quest");
}

AnswerKey ReadKey(const std::filesystem::path& content, const std::string& folder, const Json& quest) {
    const std::string &key = quest["questKey"].Text(), &type = quest["questType"].Text();
    const auto quests = content / folder / "Quests";
    // These two types have no task, and their script isn't opened.
    const bool isChat = EqualAnyCase(type, "Association") || EqualAnyCase(type, "Choice");
    return {folder, key, LowerCase(quest["npc"].Text()), isChat ? "" : ReadTask(quests / (key + ".narrel"), key),
            ReadSteps(quests / (key + ".answers"))};
}

}  // namespace

std::vector<AnswerKey> AnswerKey::ReadAll(const std::filesystem::path& content) {
    const std::string tutorial = DayBuilder::TutorialFolder;
    // The onboarding key has neither quest, giver nor task; its empty Quest is what tells it from
    // the others.
    std::vector<AnswerKey> keys{{.Folder = tutorial, .Steps = ReadSteps(content / tutorial / "Onboarding/kivo.answers")}};
    auto folders = DayBuilder::FindDays(content);
    folders.insert(folders.begin(), tutorial);
    for (const std::string& folder : folders) {
        const Json outline = DayBuilder::ReadOutline(content, {folder});
        for (const Json& quest : outline["selectedQuests"].Items()) keys.push_back(ReadKey(content, folder, quest));
    }
    return keys;
}
