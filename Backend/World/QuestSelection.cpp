/*
 * Narrows a day's content to what one learner can use. IsWithinReach compares the ids that a quest
 * depends on with those the learner has, and can serve as the test that SelectQuests applies to
 * each quest. SelectQuests and SelectShops work on their own copy of the content and take a script
 * out together with its quest or shop, so that the lists and the project stay in step.
 */
#include "World/QuestSelection.h"

#include "Records/TextCase.h"
#include "World/DayBuilder.h"
#include "World/Distractors.h"

#include <algorithm>

namespace {

// Lower case makes the ids comparable: "Baker" becomes "character_baker".
std::string IdOfCharacter(const std::string& npc) { return "character_" + LowerCase(npc); }

// The mart's building has a name of its own; another shop such as "cafe" gives "building_cafe".
std::string BuildingOfShop(const std::string& shop) { return shop == "mart" ? "building_kivomart" : "building_" + shop; }

// All of these are required together. An id may occur twice, which does no harm as each is only
// looked up.
std::vector<std::string> NeedsOf(const DayBuilder& day, const Json& quest) {
    std::vector<std::string> needs{IdOfCharacter(quest["npc"].Text())};
    for (const auto& character : day.CastOfQuest(quest["questKey"].Text())) needs.push_back(IdOfCharacter(character));
    for (const auto& id : quest["needs"].Items()) needs.push_back(id.Text());
    if (EqualAnyCase(quest["questType"].Text(), "Relay")) needs.emplace_back("building_tv");
    if (EqualAnyCase(quest["questType"].Text(), "Bulletin")) needs.emplace_back("building_bulletin_board");
    return needs;
}

// Unlike the needs, these are alternatives: a shop is listed as soon as it stocks one of the
// items.
std::vector<std::string> BuildingsThatSell(const DayBuilder& day, const Json::List& items) {
    std::vector<std::string> buildings;
    for (const auto& shop : day.Content()["contentConfig"]["shopCatalog"]["shops"].Items())
        if (const auto& stock = shop["items"].Items(); std::ranges::find_first_of(stock, items) != stock.end())
            buildings.push_back(BuildingOfShop(shop["key"].Text()));
    return buildings;
}

void Withdraw(Json& project, const Json& quest) {
    const auto& key = quest["questKey"].Text();
    Json scripts = project["questProjectsBase64"];
    // The script is copied to the distractors while it is still in the list; removing it first
    // would leave nothing to copy.
    if (const auto* kind = FindDistractorKind(quest["questType"].Text()))
        project.Set(kind->Member, Json(project[kind->Member]).Set(key, scripts[key]));
    scripts.Remove(key);
    project.Set("questProjectsBase64", std::move(scripts));
}

}  // namespace

bool IsWithinReach(const DayBuilder& day, const Json& quest, const Json::List& availableContentIds) {
    const auto isAvailable = [&](const std::string& id) { return std::ranges::count(availableContentIds, Json(id)) > 0; };
    const auto shops = BuildingsThatSell(day, quest["items"].Items());
    // An empty list of shops asks for nothing. That is so for a quest without items, and also for
    // items that no shop stocks.
    return std::ranges::all_of(NeedsOf(day, quest), isAvailable) && (shops.empty() || std::ranges::any_of(shops, isAvailable));
}

Json SelectQuests(Json content, const std::function<bool(const Json&)>& isWanted) {
    Json::List quests;
    // A working copy that loses one script after another, and goes back into the content once all
    // quests have been sorted.
    Json project = content["narrelProject"];
    for (const auto& quest : content["selectedQuests"].Items()) {
        if (isWanted(quest))
            quests.push_back(quest);
        else
            Withdraw(project, quest);
    }
    content.Set("selectedQuests", std::move(quests));
    return content.Set("narrelProject", std::move(project));
}

Json SelectShops(Json content, const Json::List& availableContentIds) {
    Json::List shops;
    Json scripts = content["narrelProject"]["shopProjectsBase64"];
    for (const auto& shop : content["shops"].Items()) {
        if (std::ranges::count(availableContentIds, Json(IdOfCharacter(shop["npc"].Text()))) > 0)
            shops.push_back(shop);
        else
            scripts.Remove(shop["shopKey"].Text());
    }
    content.Set("shops", std::move(shops));
    // The scripts are put back only if the project had some, so the member isn't added where there
    // was none.
    if (scripts.HasValue()) content.Set("narrelProject", Json(content["narrelProject"]).Set("shopProjectsBase64", scripts));
    return content;
}
