/*
 * Finds a character's name in the localized lines, or else in the registry.
 */
#include "Npc/NpcDisplayNames.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Npc/NpcRegistry.h"

std::string NpcDisplayNames::GetDisplayName(NpcKey npcKey) {
    if (npcKey == NpcKey::None) return {};
    LocalizedDialogueLine line;
    // For Mirra the id is "npc_name_mirra". A line with empty text counts as missing.
    if (_lineLookup.TryGetLocalizedLine(NpcHelper::GetNameLineId(npcKey), line) && !line.Text.empty()) return line.Text;
    const auto* entry = _registry.TryGetNpcEntry(npcKey);
    return entry ? entry->DisplayName : "";
}
