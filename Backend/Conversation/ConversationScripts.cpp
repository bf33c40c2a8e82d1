#include "Conversation/ConversationScripts.h"

#include "Conversation/OrderTalk.h"
#include "World/DayBuilder.h"

#include <algorithm>

#include <fmt/ranges.h>

namespace {

const std::filesystem::path TalkFolder = "Conversations", OrderFolder = TalkFolder / "Orders";

}  // namespace

ConversationScripts::ConversationScripts(const std::filesystem::path& data) : _files(data) {
    for (const auto& words : {TalkFolder, std::filesystem::path(DayBuilder::SharedFolder) / "Words"})
        for (const auto& file : _files.Find(words, ".txt")) _glossaries.emplace_back(file.stem(), _files.ReadGlossary(file));
    for (const auto& file : _files.Find(TalkFolder, ".json")) {
        if (file.parent_path() == OrderFolder)
            Check(_orderPhrases.emplace(file.stem(), _files.ReadRecord<OrderPhrases>(file)).first->second);
        else
            Check(_scripts.emplace_back(_files.ReadRecord<ConversationScript>(file)));
    }
}

void ConversationScripts::Check(const AuthoredFile<ConversationScript>& file) {
    const ConversationScript& script = file.Content;
    if (script.Steps.empty()) _files.Problems.push_back(file.PlaceOf("steps") + ": the talk has no steps");

    const TalkTopic topic{.Node = script.Node, .Language = script.Language};
    std::size_t number = 0;
    for (const auto& [at, step] : WithPaths("steps", script.Steps)) {
        CheckWords(file.PlaceOf(at + ".help"), step.Help, topic);
        for (const auto& [inner, answer] : WithPaths(at + ".answers", step.Answers)) {
            CheckWords(file.PlaceOf(inner + ".hears"), answer.Hears, topic);
            CheckWords(file.PlaceOf(inner + ".says"), answer.Says, topic);
            if (!answer.Conclusion && script.StepAfter(number, answer) == script.Steps.size())
                _files.Problems.push_back(file.PlaceOf(inner) + ": the answer has no conclusion and leads to no step");
        }
        ++number;
    }
}

void ConversationScripts::Check(const AuthoredFile<OrderPhrases>& file) {
    const OrderPhrases& phrases = file.Content;
    const TalkTopic topic{.Language = std::filesystem::path(file.Name).stem()};
    CheckWords(file.PlaceOf(""), {phrases.Opening, phrases.NotUnderstood, phrases.SoldOut, phrases.Offer, phrases.Suggestion},
               topic);
    CheckWords(file.PlaceOf("asksForMenu"), phrases.AsksForMenu, topic);
    CheckWords(file.PlaceOf("leaves"), phrases.Leaves, topic);
    for (const auto& [at, item] : WithPaths("items", phrases.Items)) {
        auto lines = item.Hears;
        lines.push_back(item.Order);
        for (const auto& question : item.Questions) lines.push_back(question.second);
        CheckWords(file.PlaceOf(at), lines, topic);
    }
    for (const auto& [descriptor, values] : phrases.Descriptors)
        for (const auto& [at, value] : WithPaths("descriptors." + descriptor, values)) {
            CheckWords(file.PlaceOf(at), value.Hears, topic);
            CheckWords(file.PlaceOf(at), value.Answers, topic);
        }
}

// Nobody sees the words that are only heard, but one that is misspelt would never be.
void ConversationScripts::CheckWords(const std::string& place, const std::vector<std::string>& lines, const TalkTopic& topic) {
    std::vector<std::string> unknown;
    for (const auto& line : lines) FindHints(line, topic, unknown);
    if (!unknown.empty())
        _files.Problems.push_back(fmt::format("{}: expected a translation of: {}", place, fmt::join(unknown, ", ")));
}

const AuthoredFile<ConversationScript>* ConversationScripts::FindFor(const std::string& node) const {
    const auto found = std::ranges::find(_scripts, node, [](const auto& file) { return file.Content.Node; });
    return found == _scripts.end() ? nullptr : &*found;
}

const AuthoredFile<OrderPhrases>* ConversationScripts::FindOrders(const std::string& language) const {
    const auto found = _orderPhrases.find(language);
    return found == _orderPhrases.end() ? nullptr : &found->second;
}

std::unique_ptr<ITalk> ConversationScripts::Begin(const TalkTopic& topic) const {
    if (const auto* phrases = FindOrders(topic.Language); topic.Menu && phrases)
        return std::make_unique<OrderTalk>(phrases->Content, *topic.Menu);

    if (_scripts.empty()) throw std::runtime_error("There is nothing to talk about");
    const auto closeness = [&](const AuthoredFile<ConversationScript>& file) {
        const auto fit = [](const std::string& madeFor, const std::string& asked, int weight) {
            return madeFor.empty() ? 0 : madeFor == asked ? weight : -16 * weight;
        };
        const ConversationScript& script = file.Content;
        return fit(script.Node, topic.Node, 8) + fit(script.ResourceId, topic.ResourceId, 4) +
               fit(script.Character, topic.Character, 2) + fit(script.Language, topic.Language, 1);
    };
    return std::make_unique<ScriptedTalk>(std::ranges::max_element(_scripts, {}, closeness)->Content);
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
