/*
 * Holds the emote tags of dialogue lines and the table that pairs them with emotes.
 * TryResolveEmote walks the table and asks the line for each tag, so a tag that has a constant but
 * no row is never found and gets reported as unknown.
 */
#pragma once
#include "Npc/CharacterEmote.h"

#include <optional>
#include <string_view>
#include <utility>

struct LineMetadata;

// The tags with which a line of dialogue asks its speaker for an emote.
struct EmoteTags {
    // Tags that don't begin with this are left alone, and are never reported as unknown.
    static constexpr std::string_view EmotePrefix = "emote:";
    // Has no row in the table, so it resolves to nothing, like a line without tags. It doesn't
    // overrule others: together with emote:happy the line is still happy.
    static constexpr std::string_view NoneTag = "emote:none";

    static constexpr std::string_view HappyTag = "emote:happy";
    // Words are joined by underscores here, but by spaces in the animator's trigger names, so the
    // two spellings are kept separately.
    static constexpr std::string_view VeryHappyTag = "emote:very_happy";
    static constexpr std::string_view DisappointedTag = "emote:disappointed";
    static constexpr std::string_view VeryDisappointedTag = "emote:very_disappointed";
    static constexpr std::string_view CelebrateTag = "emote:celebrate";
    static constexpr std::string_view ExcitedTag = "emote:excited";
    static constexpr std::string_view SadTag = "emote:sad";
    static constexpr std::string_view BoopTag = "emote:boop";
    static constexpr std::string_view NodTag = "emote:nod";
    static constexpr std::string_view ShakeNoTag = "emote:shake_no";
    static constexpr std::string_view QuestioningTag = "emote:questioning";
    static constexpr std::string_view HandsUpTag = "emote:hands_up";
    static constexpr std::string_view PointRightTag = "emote:point_right";
    static constexpr std::string_view PointLeftTag = "emote:point_left";
    static constexpr std::string_view PointUpRightTag = "emote:point_up_right";
    static constexpr std::string_view PointUpLeftTag = "emote:point_up_left";
    static constexpr std::string_view WaveTag = "emote:wave";

    // A line with both emote:wave and emote:happy gives Happy, whichever it names first. A new
    // emote needs a row here and a trigger in CharacterAnimationDriver.cpp at its place in the
    // enumeration.
    static constexpr std::pair<std::string_view, CharacterEmote> All[] = {
        {HappyTag, CharacterEmote::Happy},
        {VeryHappyTag, CharacterEmote::VeryHappy},
        {DisappointedTag, CharacterEmote::Disappointed},
        {VeryDisappointedTag, CharacterEmote::VeryDisappointed},
        {CelebrateTag, CharacterEmote::Celebrate},
        {ExcitedTag, CharacterEmote::Excited},
        {SadTag, CharacterEmote::Sad},
        {BoopTag, CharacterEmote::Boop},
        {NodTag, CharacterEmote::Nod},
        {ShakeNoTag, CharacterEmote::ShakeNo},
        {QuestioningTag, CharacterEmote::Questioning},
        {HandsUpTag, CharacterEmote::HandsUp},
        {PointRightTag, CharacterEmote::PointRight},
        {PointLeftTag, CharacterEmote::PointLeft},
        {PointUpRightTag, CharacterEmote::PointUpRight},
        {PointUpLeftTag, CharacterEmote::PointUpLeft},
        {WaveTag, CharacterEmote::Wave},
    };

    // Of several, the one that stands first in the table. A line that has only unknown emote tags is logged.
    static std::optional<CharacterEmote> TryResolveEmote(const LineMetadata& metadata);
};
