// Whether the characters have something to say aloud wherever a script lets the learner speak.
#pragma once
#include "World/DayChecks.h"

class ConversationScripts;

// Adds to the day's problems each speaking node without its talk, each conclusion that it has no option for, and what a shop
// sells but nobody can order in the language. Also quests that take a voice.
void CheckTalks(NarrelDay& day, const ConversationScripts& talks, const std::string& language,
                const std::vector<OutlineFile>& files);
