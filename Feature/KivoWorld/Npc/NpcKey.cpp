/*
 * Converts characters' keys to text and back, and builds ids from them.
 */
#include "Npc/NpcKey.h"

#include "Foundation/Extensions.h"
#include "Records/TextCase.h"

NpcKey NpcHelper::GetNpcKeyFromString(std::string_view key) { return TryParseEnum<NpcKey>(key).value_or(NpcKey::None); }

std::string NpcHelper::GetStringFromNpcKey(NpcKey npcKey) { return LowerCase(EnumName(npcKey)); }

// Mirra gives "npc_name_mirra".
std::string NpcHelper::GetNameLineId(NpcKey npcKey) {
    return std::string(NpcConstants::NpcNameLineIdPrefix) + GetStringFromNpcKey(npcKey);
}

// Unlike the line id, this keeps the case of the enum's name: Mirra gives "Intro_Mirra".
std::string NpcHelper::GetIntroNodeName(NpcKey npcKey) {
    return std::string(NpcConstants::IntroNodePrefix).append(EnumName(npcKey));
}
