/*
 * Keeps at most one name for each group index set through it, and answers with a default for the
 * others.
 */
#include "AnimSequencer/Authoring/SequencerNotes.h"

#include <algorithm>

void SequencerNotes::SetGroupName(int groupIndex, const std::optional<std::string>& groupName) {
    // Without a name the entry goes, and the group reads as "New Group" again; an empty string is
    // kept as a name.
    if (!groupName) {
        std::erase_if(_groupNaming, [&](const GroupNaming& group) { return group.Index == groupIndex; });
        return;
    }
    const auto found = std::ranges::find(_groupNaming, groupIndex, &GroupNaming::Index);
    if (found == _groupNaming.end()) return _groupNaming.push_back({groupIndex, *groupName});
    found->Naming = *groupName;
}

std::string SequencerNotes::GetGroupName(int groupIndex) const {
    const auto found = std::ranges::find(_groupNaming, groupIndex, &GroupNaming::Index);
    return found == _groupNaming.end() ? "New Group" : found->Naming;
}
