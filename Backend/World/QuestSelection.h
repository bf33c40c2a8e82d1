// Which of a day's quests and shops a learner is served.
#pragma once
#include "Records/Json.h"

#include <functional>

class DayBuilder;

// Whether the learner has all that it takes to finish the quest: the characters of its script, the board or the TV that it
// sends them to, a shop that sells its item, and whatever else it lists under "needs". Ids are as in "availableContentIds".
bool IsWithinReach(const DayBuilder& day, const Json& quest, const Json::List& availableContentIds);

// The day's content without the quests that aren't wanted, and without their scripts. Those with a show or a notice
// become distractors.
Json SelectQuests(Json content, const std::function<bool(const Json& quest)>& isWanted);

// The day's content without the shops whose keepers haven't moved in yet, and without their scripts.
Json SelectShops(Json content, const Json::List& availableContentIds);
