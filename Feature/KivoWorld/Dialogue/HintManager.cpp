/*
 * Gathers hints by line id from payloads; a later payload replaces a line's earlier hints.
 */
#include "Dialogue/HintManager.h"

#include "Dialogue/DialogueLineLookup.h"

void HintManager::AddPayload(const NarrelPayload* payload) {
    if (!payload || !payload->Localization) return;
    for (const auto& [lineId, hints] : payload->Localization->Hints) _hints.insert_or_assign(lineId, hints);
}

bool HintManager::TryGetHintsForLine(const std::string& lineId, HintPayload& hints) const {
    const auto found = _hints.find(DialogueLineLookup::CanonicalLineId(lineId));
    // A miss empties the result, so nothing from an earlier call remains.
    hints = found == _hints.end() ? HintPayload() : found->second;
    return found != _hints.end();
}
