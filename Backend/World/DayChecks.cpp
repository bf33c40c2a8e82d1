/*
 * Checks what a day's JSON files and compiled scripts must agree on. One group prepares the
 * compiler: AddNames fills its vocabulary from the outlines, AddItemTypes registers checkers for
 * item paths, and both AddReferences hand it values together with their places in the JSON. The
 * checkers throw NarrelScriptError for a bad value. The other group, CheckNodes, CheckQuests and
 * CheckListings, appends messages that start with a place to day.Problems instead. CheckNodes and
 * CheckQuests read the day's programs, so these must be compiled first.
 */
#include "World/DayChecks.h"

#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"
#include "World/Distractors.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

using DayItems = std::vector<DayOutline::Item>;

// Cuts the text before the separator from the rest.
std::string_view TakeUntil(std::string_view& text, char separator) {
    // Without a separator, find gives npos, so the whole text is taken and nothing is left, which
    // ends the callers' loops. With '|', "flower|color=red" gives "flower" and leaves "color=red".
    // The result is a view, so the characters must outlive it.
    const auto end = std::min(text.find(separator), text.size());
    const auto taken = Trimmed(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    return taken;
}

void CheckItemPath(const DayItems& items, std::string_view written) {
    // This copy must live until the end, as key, pair and value are views into it. Only the
    // written path is lowered, not the item's own keys, which is why CheckListings insists on
    // lower case for them.
    const auto path = LowerCase(written);
    std::string_view rest = path;
    const auto key = TakeUntil(rest, '|');
    const auto item = std::ranges::find(items, key, &DayOutline::Item::Key);
    if (item == items.end()) throw NarrelScriptError(fmt::format("unknown item '{}'", key));
    while (!rest.empty()) {
        const auto pair = TakeUntil(rest, ',');
        // A second view, because TakeUntil shortens it to what follows '=', while pair stays whole
        // for the message. "color=red" looks up the descriptor "color" and then wants "red" among
        // its values.
        auto value = pair;
        const auto descriptor = std::ranges::find(item->Descriptors, TakeUntil(value, '='), &DayOutline::Descriptor::Key);
        if (descriptor == item->Descriptors.end() || std::ranges::count(descriptor->Values, Trimmed(value)) == 0)
            throw NarrelScriptError(fmt::format("item '{}' has no descriptor '{}'", key, pair));
    }
}

// Commas part both the paths and the descriptors of one path.
void CheckItemPaths(const DayItems& items, std::string_view text) {
    std::string path;
    while (!text.empty()) {
        const auto piece = TakeUntil(text, ',');
        // A piece with '=' but no '|' is a further descriptor of the path before it.
        // "flower|color=red,size=big,bread" is checked as "flower|color=red", then as
        // "flower|color=red,size=big", then as "bread". A text that begins with "color=red"
        // becomes ",color=red" and fails as an unknown item.
        const bool continues = piece.contains('=') && !piece.contains('|');
        path = continues ? fmt::format("{},{}", path, piece) : std::string(piece);
        CheckItemPath(items, path);
    }
}

// Remembers where each thing is listed first.
class Listing {
public:
    // Keeps a reference to the day's problems, so the day must outlive the listing.
    explicit Listing(NarrelDay& day) : _problems(day.Problems) {}

    // The kind is part of the key, so an item and a shop may share a name, but two items may not.
    // Empty names are skipped, since several left-out members would otherwise count as duplicates.
    void Add(std::string_view what, const std::string& name, const std::string& place) {
        if (name.empty()) return;
        // emplace leaves an existing entry alone, so a third listing is still reported against the
        // first place, not the second.
        const auto [first, isNew] = _places.emplace(fmt::format("{} '{}'", what, name), place);
        if (!isNew) _problems.push_back(fmt::format("{}: the {} is listed already, at {}", place, first->first, first->second));
    }
    void AddKey(std::string_view what, const std::string& key, const std::string& place) {
        Add(what, key, place);
        // Trimming makes blanks at either end a problem too: CheckItemPath trims what it looks up
        // and would never match such a key.
        if (key != Trimmed(LowerCase(key)))
            _problems.push_back(fmt::format("{}: expected the key '{}' in lower case", place, key));
    }

private:
    std::vector<std::string>& _problems;
    std::map<std::string, std::string> _places;
};

// An option holds only the id of its line, so its words are looked up in the day's texts. Case
// doesn't matter.
bool HasOption(const NarrelDay& day, const NarrelNode& node, std::string_view text) {
    return std::ranges::any_of(node.Steps, [&](const NarrelStep::Any& step) {
        const auto* option = std::get_if<NarrelStep::AddOption>(&step);
        return option && EqualAnyCase(day.Texts.at(option->LineId), text);
    });
}

// Looks at all nodes of the script, so a show's channel may stand on another node than the show
// itself.
bool HasHeader(const NarrelProgram& program, std::string_view key) {
    return std::ranges::any_of(program.Nodes, [key](const auto& node) { return node->FindHeader(key) != nullptr; });
}

// False for a node without the header. The node is also compared with itself, which is harmless as
// it equals itself. When two nodes disagree, each of them gets the problem.
bool DiffersFromOtherNode(const NarrelProgram& program, const NarrelNode& node, std::string_view key) {
    const auto* own = node.FindHeader(key);
    return own && std::ranges::any_of(program.Nodes, [&](const auto& other) {
               const auto* value = other->FindHeader(key);
               return value && !EqualAnyCase(*value, *own);
           });
}

// A distractor is cut down to this one node, and loses only its conditions and the steps that set the quest's flag.
bool StandsAlone(const NarrelProgram& program, const NarrelNode& node) {
    // The flag is named after the script without its folder: "Quests/bread" gives
    // "$bread_observed". A store to another variable fails, and so does a step of a kind not
    // listed below, such as an option. Push and Pop pass whatever they hold.
    const auto observed = fmt::format("${}_observed", program.Name.substr(program.Name.find('/') + 1));
    return !node.FindHeader("quest_key") && std::ranges::all_of(node.Steps, [&](const NarrelStep::Any& step) {
        if (const auto* store = std::get_if<NarrelStep::Store>(&step)) return store->Variable == observed;
        return std::holds_alternative<NarrelStep::RunLine>(step) || std::holds_alternative<NarrelStep::Push>(step) ||
               std::holds_alternative<NarrelStep::Pop>(step) || std::holds_alternative<NarrelStep::End>(step);
    });
}

// Returns the first problem only, or null, so a node with several mistakes shows the next one once
// the first is mended. The messages are literals, so the pointer stays valid.
const char* FindProblem(const NarrelDay& day, const NarrelProgram& program, const NarrelNode& node) {
    constexpr std::string_view owners[] = {"npc", "tv", "reading", "bulletin"};
    const auto has = [&](std::string_view key) { return node.FindHeader(key) != nullptr; };
    const bool isEntryPoint = node.HasTag("entry_point");
    // Both none and two of these headers are wrong for an entry point. Other nodes may have any
    // number of them.
    if (isEntryPoint && std::ranges::count_if(owners, has) != 1)
        return "an entry point needs exactly one of the headers npc, tv, reading and bulletin";
    if (node.HasTag("fallback") && !isEntryPoint) return "a node tagged 'fallback' must be tagged 'entry_point' too";
    if (node.HasTag("speaking_exercise") && !HasOption(day, node, "fail")) return "a speaking exercise needs the option '> fail'";
    if (has("tv") && !HasHeader(program, "tv_channel")) return "a TV show needs the header 'tv_channel'";
    if (has("bulletin") && !HasHeader(program, "bulletin_section")) return "a notice needs the header 'bulletin_section'";
    for (const auto* kind : DistractorKinds) {
        // This applies to any node with a group header, even one that shows nothing itself. The
        // stricter rule after it is only for nodes with a show or notice, in scripts whose name
        // has a folder, as StandsAlone derives the flag from what follows the slash.
        if (DiffersFromOtherNode(program, node, kind->GroupHeader)) return "a script has only one channel or section";
        if (has(kind->NodeHeader) && program.Name.contains('/') && !StandsAlone(program, node))
            return "a show or notice holds only lines and '<<set $<quest>_observed = true>>', and no header 'quest_key'";
    }
    return nullptr;
}

}  // namespace

void AddName(NarrelVocabulary& vocabulary, const std::string& type, const std::string& name) {
    // The list is optional and is created with the first name. Names that several files bring are
    // kept once, in the order in which they came.
    auto& values = vocabulary.Types[type].Values;
    if (!values) values.emplace();
    if (std::ranges::find(*values, name) == values->end()) values->push_back(name);
}

// The type names "quest", "item" and "shop" must stay the same as those that AddReferences passes
// to the compiler.
void AddNames(NarrelVocabulary& vocabulary, const DayOutline& outline) {
    const auto add = [&](const char* type, const std::string& name) { AddName(vocabulary, type, name); };
    for (const auto& quest : outline.SelectedQuests) add("quest", quest.QuestKey);
    for (const auto& item : outline.ContentConfig.InventoryBank.Items) add("item", item.Key);
    for (const auto& shop : outline.ContentConfig.ShopCatalog.Shops) add("shop", shop.Key);
    for (const auto& step : outline.OnboardingFlow["steps"].Items()) add("step", step["key"].Text());
    for (const auto& image : outline.TvImages.Members()) add("TV image", image.Name);
}

void AddReferences(NarrelCompiler& compiler, const OutlineFile& file) {
    // A path such as "selectedQuests[2].npc" is turned into a place here, so that a message can
    // point into the JSON file rather than a script.
    const auto add = [&](const std::string& path, const char* type, const std::string& value) {
        compiler.AddReference(file.PlaceOf(path), type, value);
    };
    const auto addAll = [&](const std::string& path, const char* type, const std::vector<std::string>& values) {
        for (const auto& [at, value] : WithPaths(path, values)) add(at, type, value);
    };
    const DayOutline& outline = file.Content;
    for (const auto& [at, item] : WithPaths("contentConfig.inventoryBank.items", outline.ContentConfig.InventoryBank.Items)) {
        add(at + ".key", "item", item.Key);
        for (const auto& [inner, descriptor] : WithPaths(at + ".descriptors", item.Descriptors))
            addAll(inner + ".values", "descriptor", descriptor.Values);
    }
    for (const auto& [at, shop] : WithPaths("contentConfig.shopCatalog.shops", outline.ContentConfig.ShopCatalog.Shops)) {
        add(at + ".key", "shop", shop.Key);
        addAll(at + ".items", "item", shop.Items);
    }
    for (const auto& [at, quest] : WithPaths("selectedQuests", outline.SelectedQuests)) {
        // The key is referenced twice: as the name of a quest, and as the script that must exist
        // for it, so "bread" also asks for "Quests/bread".
        add(at + ".questKey", "quest", quest.QuestKey);
        add(at + ".questKey", "script", "Quests/" + quest.QuestKey);
        add(at + ".npc", "character", quest.Npc);
        add(at + ".questType", "quest type", quest.QuestType);
        // A quest may do without a reading, so an empty one isn't referenced.
        if (!quest.Reading.empty()) add(at + ".reading", "reading", quest.Reading);
        addAll(at + ".items", "item", quest.Items);
    }
    for (const auto& [at, shop] : WithPaths("shops", outline.Shops)) {
        // ShopKey leads to the script, while Shop must be the key of a stock in the catalogue.
        add(at + ".shopKey", "script", "Shops/" + shop.ShopKey);
        add(at + ".shop", "shop", shop.Shop);
        add(at + ".npc", "character", shop.Npc);
    }
    addAll("narrelProject.welcomeEntryNodeNames", "node", outline.NarrelProject.WelcomeEntryNodeNames);
}

void AddReferences(NarrelCompiler& compiler, const AuthoredFile<LearnerOutline>& file) {
    compiler.AddReference(file.PlaceOf("profile.learningLanguage"), "language", file.Content.Profile.LearningLanguage);
    // This type rejects only an empty id. The references below use it to demand a name for each
    // unlock of a level above 0. Their place is the unlock itself, as the member may be missing.
    compiler.AddType("unlock name", [](std::string_view lineId) {
        if (lineId.empty())
            throw NarrelScriptError("a new level shows what it unlocks: expected its name's line as 'unlockLineId'");
    });
    for (const auto& [at, level] : WithPaths("worldLevels", file.Content.WorldLevels))
        for (const auto& [inner, unlock] : WithPaths(at + ".unlocks", level.Unlocks))
            if (level.Level > 0) compiler.AddReference(file.PlaceOf(inner), "unlock name", unlock.UnlockLineId);
}

void AddItemTypes(NarrelCompiler& compiler, const std::vector<OutlineFile>& files) {
    DayItems items;
    // Items of all files are gathered first, so a path may name an item that another file brings.
    // Each checker captures its own copy, because this local list is gone when the compiler calls
    // them.
    for (const auto& file : files) std::ranges::copy(file.Content.ContentConfig.InventoryBank.Items, std::back_inserter(items));
    compiler.AddType("item path", [items](std::string_view path) { CheckItemPath(items, path); });
    compiler.AddType("item paths", [items](std::string_view paths) { CheckItemPaths(items, paths); });
    compiler.AddType("gift", [items](std::string_view gift) {
        if (!EqualAnyCase(gift, "other") && !EqualAnyCase(gift, "nothing")) CheckItemPath(items, gift);
    });
}

// Needs the places of nodes and lines as well as the texts, as both kinds of problem are reported
// by name or id through the same lookup.
void CheckNodes(NarrelDay& day) {
    const auto report = [&](const std::string& name, const char* problem) {
        day.Problems.push_back(day.Places.at(name) + ": " + problem);
    };
    for (const auto& program : day.Programs)
        for (const auto& node : program.Nodes)
            if (const auto* problem = FindProblem(day, program, *node)) report(node->Name, problem);

    // "emote:none" asks for no expression, so it is fine on a line without a speaker.
    const auto isEmote = [](const std::string& tag) { return tag.starts_with("emote:") && tag != "emote:none"; };
    for (const auto& [id, tags] : day.Tags)
        if (std::ranges::any_of(tags, isEmote) && !SplitSpeaker(day.Texts.at(id)).Speaker) report(id, "an emote needs a speaker");
}

void CheckQuests(NarrelDay& day, const OutlineFile& file) {
    for (const auto& [at, quest] : WithPaths("selectedQuests", file.Content.SelectedQuests)) {
        const auto* kind = FindDistractorKind(quest.QuestType);
        const auto program = std::ranges::find(day.Programs, "Quests/" + quest.QuestKey, &NarrelProgram::Name);
        // Quests of other types have nothing to count. A missing script is left to the "script"
        // reference that AddReferences makes for the same key.
        if (!kind || program == day.Programs.end()) continue;
        const auto isShown = [kind](const auto& node) { return node->FindHeader(kind->NodeHeader) != nullptr; };
        if (std::ranges::count_if(program->Nodes, isShown) != 1)
            day.Problems.push_back(fmt::format("{}: the quest '{}' needs exactly one node with the header '{}'",
                                               file.PlaceOf(at + ".questKey"), quest.QuestKey, kind->NodeHeader));
    }
}

void CheckListings(NarrelDay& day, const std::vector<OutlineFile>& files) {
    // One listing serves all files, so duplicates across folders are found too.
    Listing listing(day);
    for (const auto& file : files) {
        const DayOutline& outline = file.Content;
        for (const auto& [at, item] : WithPaths("contentConfig.inventoryBank.items", outline.ContentConfig.InventoryBank.Items)) {
            listing.AddKey("item", item.Key, file.PlaceOf(at + ".key"));
            // The item's key is part of the kind, so "color" may belong to both a flower and a
            // hat, but only once to each.
            for (const auto& [inner, descriptor] : WithPaths(at + ".descriptors", item.Descriptors))
                listing.AddKey(item.Key + "'s descriptor", descriptor.Key, file.PlaceOf(inner + ".key"));
        }
        for (const auto& [at, shop] : WithPaths("contentConfig.shopCatalog.shops", outline.ContentConfig.ShopCatalog.Shops)) {
            // Named differently from the "shop" below, or each open shop would clash with its own
            // catalogue entry.
            listing.Add("catalogue of", shop.Key, file.PlaceOf(at + ".key"));
            for (const auto& [inner, item] : WithPaths(at + ".items", shop.Items))
                listing.Add(shop.Key + "'s item", item, file.PlaceOf(inner));
        }
        for (const auto& [at, quest] : WithPaths("selectedQuests", outline.SelectedQuests)) {
            listing.Add("quest", quest.QuestKey, file.PlaceOf(at + ".questKey"));
            listing.Add("resourceId", quest.ResourceId, file.PlaceOf(at + ".resourceId"));
        }
        for (const auto& [at, shop] : WithPaths("shops", outline.Shops)) {
            // Shares its kind with the quests' ids above, so a quest and a shop can't have the
            // same resourceId.
            listing.Add("resourceId", shop.ResourceId, file.PlaceOf(at + ".resourceId"));
            listing.Add("shop", shop.Shop, file.PlaceOf(at + ".shop"));
            // Lowered, so that "Baker" and "baker" count as one character who can't keep two
            // shops.
            listing.Add("shopkeeper", LowerCase(shop.Npc), file.PlaceOf(at + ".npc"));
        }
    }
}
