#include "Conversation/ConversationScripts.h"

#include "Conversation/OrderTalk.h"
#include "Records/Record.h"
#include "Storage/Files.h"
#include "Text/Trimmed.h"
#include "World/DayBuilder.h"

#include <algorithm>
#include <fstream>
#include <set>

namespace {

// In the order of their names.
std::set<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view extension) {
    std::set<std::filesystem::path> files;
    if (!is_directory(folder)) return files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == extension) files.insert(entry.path());
    return files;
}

ConversationScript ReadConversationScript(const std::filesystem::path& file) {
    auto script = ReadRecord<ConversationScript>(ReadFile(file).value_or(""));
    if (script.Steps.empty()) throw std::runtime_error("the conversation has no steps");
    for (std::size_t step = 0; step < script.Steps.size(); ++step)
        for (const auto& answer : script.Steps[step].Answers)
            if (!answer.Conclusion && script.StepAfter(step, answer) == script.Steps.size())
                throw std::runtime_error("an answer in step " + std::to_string(step + 1) +
                                         " has no conclusion and leads to no step");
    return script;
}

}  // namespace

ConversationScripts::ConversationScripts(const std::filesystem::path& data) {
    const auto folder = data / "Conversations";
    std::filesystem::path file;
    try {
        for (const auto& script : FilesIn(folder, ".json")) _scripts.push_back(ReadConversationScript(file = script));
        for (const auto& phrases : FilesIn(folder / "Orders", ".json"))
            _orderPhrases[phrases.stem()] = ReadRecord<OrderPhrases>(ReadFile(file = phrases).value_or(""));
        for (const auto& words : {folder, data / DayBuilder::SharedFolder / "Words"})
            for (const auto& glossary : FilesIn(words, ".txt")) AddGlossary(file = glossary);
    } catch (const std::exception& error) { throw std::runtime_error(file.string() + ": " + error.what()); }
    if (_scripts.empty()) throw std::runtime_error(folder.string() + " holds no conversations");
}

void ConversationScripts::AddGlossary(const std::filesystem::path& file) {
    NarrelGlossary& glossary = _glossaries.emplace_back(file.stem(), NarrelGlossary()).second;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (!Trimmed(line).empty() && !line.starts_with("//")) glossary.Add(line);
}

std::unique_ptr<ITalk> ConversationScripts::Begin(const TalkTopic& topic) const {
    if (topic.Menu && _orderPhrases.contains(topic.Language))
        return std::make_unique<OrderTalk>(_orderPhrases.at(topic.Language), *topic.Menu);

    const auto closeness = [&](const ConversationScript& script) {
        const auto fit = [](const std::string& madeFor, const std::string& asked, int weight) {
            return madeFor.empty() ? 0 : madeFor == asked ? weight : -16 * weight;
        };
        return fit(script.Node, topic.Node, 8) + fit(script.ResourceId, topic.ResourceId, 4) +
               fit(script.Character, topic.Character, 2) + fit(script.Language, topic.Language, 1);
    };
    return std::make_unique<ScriptedTalk>(*std::ranges::max_element(_scripts, {}, closeness));
}

// A glossary that is named like the node, or else like the language, comes first.
std::vector<NarrelHint> ConversationScripts::FindHints(const std::string& line, const TalkTopic& topic,
                                                       std::vector<std::string>& unknown) const {
    std::vector<const NarrelGlossary*> glossaries;
    for (const std::string& wanted : {topic.Node, topic.Language})
        for (const auto& [name, words] : _glossaries)
            if (name == wanted) glossaries.push_back(&words);
    for (const auto& [name, words] : _glossaries) glossaries.push_back(&words);
    return NarrelGlossary::FindHints(line, glossaries, unknown);
}
