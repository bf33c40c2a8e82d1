#pragma once
#include <string>
#include <string_view>

// The characters of the world. Outside the program they go by their name in lower case.
enum class NpcKey {
    None,  // no character: an unknown key, a request without a speaker
    Bramwell,
    Sollo,
    Mirra,
    Yarro,
    Horvik,
    Tamsel,
    Rusk,
    Tobbin,
    Kivo,  // the mascot
    Wrenna,
    Sorra,
    Copwell,
    Fishwell,
    MartShopkeeper,
    RestaurantShopkeeper,
    CafeShopkeeper,
};

struct NpcConstants {
    static constexpr std::string_view NpcNameLineIdPrefix = "npc_name_";
    static constexpr std::string_view IntroNodePrefix = "Intro_";
};

// Characters as text, and the names that are built from them.
struct NpcHelper {
    static NpcKey GetNpcKeyFromString(std::string_view key);  // None for a text that names nobody
    static std::string GetStringFromNpcKey(NpcKey npcKey);
    static std::string GetNameLineId(NpcKey npcKey);     // of the line that holds the character's display name
    static std::string GetIntroNodeName(NpcKey npcKey);  // of the character's introduction
};
