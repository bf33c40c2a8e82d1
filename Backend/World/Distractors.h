// On a day when a quest isn't served, its TV show or notice still appears, as a distractor among those that matter.
#pragma once
#include "Records/TextCase.h"

#include <algorithm>
#include <string_view>

struct DistractorKind {
    std::string_view QuestType;
    std::string_view NodeHeader, GroupHeader;  // "tv" marks the show, and "tv_channel" says where it belongs
    std::string_view Folder, Member;           // where such scripts lie, and the member of the answer that gets them
};

inline constexpr DistractorKind TvDistractors{"Relay", "tv", "tv_channel", "TvDistractors", "tvDistractorProjectsBase64"};
inline constexpr DistractorKind BulletinDistractors{"Bulletin", "bulletin", "bulletin_section", "BulletinDistractors",
                                                    "bulletinDistractorProjectsBase64"};
inline constexpr const DistractorKind* DistractorKinds[] = {&TvDistractors, &BulletinDistractors};

// Null for a type of quest that has neither a show nor a notice.
inline const DistractorKind* FindDistractorKind(std::string_view questType) {
    const auto found =
        std::ranges::find_if(DistractorKinds, [&](auto* kind) { return EqualAnyCase(kind->QuestType, questType); });
    return found == std::end(DistractorKinds) ? nullptr : *found;
}
