/*
 * Compares the scripts of a day with the talks and order phrases for one language, and adds a line
 * to the day's problems for each gap. CheckTalks first goes through the speaking nodes, then looks
 * for a way to finish each quest without speaking, and last matches what the shops sell with what
 * can be ordered. A gap doesn't stop the checks, so one run can report many. The names in the
 * day's programs, such as "Quests/" and a quest's key, are what ties a script to its outline.
 */
#include "World/TalkChecks.h"

#include "Conversation/ConversationScripts.h"
#include "Records/TextCase.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// "fail" is taken when nothing was understood, and isn't counted.
std::size_t CountOutcomes(const NarrelDay& day, const NarrelNode& node) {
    return std::size_t(std::ranges::count_if(node.Steps, [&](const NarrelStep::Any& step) {
        const auto* option = std::get_if<NarrelStep::AddOption>(&step);
        return option && !EqualAnyCase(day.Texts.at(option->LineId), "fail");
    }));
}

// Conclusions count from 0 and must stay below the number of outcomes. A node with three options,
// one of them "fail", has two outcomes, so 0 and 1 are fine and 2 is reported.
void CheckConclusions(NarrelDay& day, const AuthoredFile<ConversationScript>& talk, const NarrelNode& node) {
    const auto outcomes = CountOutcomes(day, node);
    for (const auto& [at, step] : WithPaths("steps", talk.Content.Steps))
        for (const auto& [inner, answer] : WithPaths(at + ".answers", step.Answers))
            if (answer.Conclusion && std::size_t(*answer.Conclusion) >= outcomes)
                day.Problems.push_back(fmt::format("{}: the node '{}' has no option for the conclusion {}; the first is 0",
                                                   talk.PlaceOf(inner + ".conclusion"), node.Name, *answer.Conclusion));
}

// Sorts a speaking node by where it stands. Outside a quest or shop script it is a problem in
// itself; with a "shop" header it needs the order phrases of the language; otherwise it needs a
// talk under its own name, whose conclusions are then checked.
void CheckNode(NarrelDay& day, const ConversationScripts& talks, const std::string& language, const std::string& program,
               const NarrelNode& node) {
    const auto report = [&](const std::string& problem) { day.Problems.push_back(day.Places.at(node.Name) + ": " + problem); };
    // Scripts in a folder have a slash in their name. Those of the onboarding have one too, so
    // they are ruled out by their prefix.
    if (!program.contains('/') || program.starts_with("Onboarding/"))
        report("a speaking exercise belongs in the script of a quest or a shop");
    else if (node.FindHeader("shop")) {
        if (!talks.FindOrders(language))
            report(fmt::format("nobody can order here: expected Conversations/Orders/{}.json", language));
    } else if (const auto* talk = talks.FindFor(node.Name))
        CheckConclusions(day, *talk, node);
    else
        report(fmt::format("expected a talk in Conversations with \"node\": \"{}\"", node.Name));
}

// A command inside a speaking node doesn't count, since the learner would have to speak to get
// there.
bool RunsInSilence(const NarrelProgram& script, std::string_view command) {
    const auto runs = [&](const NarrelStep::Any& step) {
        const auto* run = std::get_if<NarrelStep::RunCommand>(&step);
        return run && run->Words.front() == command;
    };
    return std::ranges::any_of(script.Nodes, [&](const auto& node) {
        return !node->HasTag("speaking_exercise") && std::ranges::any_of(node->Steps, runs);
    });
}

// Some learners are deaf, and some sit on a bus.
void CheckSilentWay(NarrelDay& day, const OutlineFile& file) {
    for (const auto& [at, quest] : WithPaths("selectedQuests", file.Content.SelectedQuests)) {
        const auto script = std::ranges::find(day.Programs, "Quests/" + quest.QuestKey, &NarrelProgram::Name);
        // A quest without a program of its own has nothing to check here.
        if (script == day.Programs.end()) continue;
        // An errand needs "grant_item" in a silent node even if its script has no speaking node.
        // Another quest needs "complete_quest" there only if its script lets the learner speak.
        const bool isErrand = EqualAnyCase(quest.QuestType, "Transactional");
        const auto speaks = [](const auto& node) { return node->HasTag("speaking_exercise"); };
        const auto* command = isErrand ? "grant_item" : "complete_quest";
        if ((isErrand || std::ranges::any_of(script->Nodes, speaks)) && !RunsInSilence(*script, command))
            day.Problems.push_back(
                fmt::format("{}: the quest '{}' needs a way for those who can't speak: expected '{}' outside a "
                            "speaking exercise",
                            file.PlaceOf(at + ".questKey"), quest.QuestKey, command));
    }
}

// What an order of the item would fail for; empty if it can be taken.
std::string FindGap(const OrderPhrases& phrases, const DayOutline::Item& item) {
    const auto known = std::ranges::find(phrases.Items, item.Key, &OrderPhrases::Item::Key);
    if (known == phrases.Items.end() || known->Hears.empty()) return fmt::format("how to order '{}'", item.Key);
    for (const auto& [key, values] : item.Descriptors) {
        if (!known->Questions.contains(key)) return fmt::format("the question for the {} of '{}'", key, item.Key);
        const auto words = phrases.Descriptors.find(key);
        // If the descriptor has no words at all, its first value is already reported.
        for (const auto& value : values)
            if (words == phrases.Descriptors.end() ||
                std::ranges::find(words->second, value, &OrderPhrases::Value::Key) == words->second.end())
                return fmt::format("the {} '{}'", key, value);
    }
    return {};
}

}  // namespace

void CheckTalks(NarrelDay& day, const ConversationScripts& talks, const std::string& language,
                const std::vector<OutlineFile>& files) {
    for (const auto& program : day.Programs)
        for (const auto& node : program.Nodes)
            if (node->HasTag("speaking_exercise")) CheckNode(day, talks, language, program.Name, *node);

    // The quests are checked before the early return below, because they need a silent way even in
    // a language without orders.
    for (const auto& file : files) CheckSilentWay(day, file);

    const auto* orders = talks.FindOrders(language);
    if (!orders) return;
    // The items of all files are gathered before any shop is checked, since a shop may sell what
    // another file describes. If two files describe the same key, the later one counts.
    std::map<std::string, DayOutline::Item> items;
    for (const auto& file : files)
        for (const auto& item : file.Content.ContentConfig.InventoryBank.Items) items[item.Key] = item;
    for (const auto& file : files)
        for (const auto& [at, shop] : WithPaths("contentConfig.shopCatalog.shops", file.Content.ContentConfig.ShopCatalog.Shops))
            for (const auto& [inner, key] : WithPaths(at + ".items", shop.Items))
                if (const auto gap = items.contains(key) ? FindGap(orders->Content, items.at(key)) : ""; !gap.empty())
                    day.Problems.push_back(fmt::format("{}: expected {} in {}", file.PlaceOf(inner), gap, orders->Name));
}
