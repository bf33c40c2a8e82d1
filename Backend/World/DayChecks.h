// What only the world knows about a correct day: the names that its JSON files bring, item paths, and rules for whole nodes.
#pragma once
#include "Narrel/NarrelCompiler.h"
#include "World/AuthoredFiles.h"
#include "World/DayOutline.h"

using OutlineFile = AuthoredFile<DayOutline>;  // one JSON file of a day

void AddName(NarrelVocabulary& vocabulary, const std::string& type, const std::string& name);
// Lets scripts name the file's quests, items, shops, tutorial steps and TV images.
void AddNames(NarrelVocabulary& vocabulary, const DayOutline& outline);

// Has the compiler check what the file names, and that the lines for it are written.
void AddReferences(NarrelCompiler& compiler, const OutlineFile& file);
// Likewise for the learned language, and for what new levels unlock.
void AddReferences(NarrelCompiler& compiler, const AuthoredFile<LearnerOutline>& file);

// The types "item path" ("flower|color=red"), "item paths" and "gift" (an item path, "other" or "nothing").
void AddItemTypes(NarrelCompiler& compiler, const std::vector<OutlineFile>& files);

// Adds to the day's problems what the world would only notice when a node is played.
void CheckNodes(NarrelDay& day);
// Likewise for a Relay or Bulletin quest of the file without exactly one show or notice.
void CheckQuests(NarrelDay& day, const OutlineFile& file);
// Likewise for what the world refuses: keys with capitals, and anything that the day lists twice.
void CheckListings(NarrelDay& day, const std::vector<OutlineFile>& files);
