/*
 * Fetches the hints for a line by its id and has HintTextLayout cut the text into atoms with them.
 */
#include "UI/Dialogue/HintedLines.h"

#include "Dialogue/DialogueConstants.h"
#include "Dialogue/HintManager.h"
#include "Foundation/KivoWorldLog.h"

std::vector<HintSpannedText> HintedLines::Build(const IHintManager& hints, const std::string& text, const std::string& lineId,
                                                const LineMetadata& metadata) {
    HintPayload payload;
    if (hints.TryGetHintsForLine(lineId, payload)) return HintTextLayout::Build(text, &payload);
    if (!metadata.HasTag(DialogueTags::FromLanguage) && !metadata.HasTag(DialogueTags::NoTranslate))
        KivoWorldLog.Error("Could not find hints for line: " + lineId + ", defaulting to non-hinted display");
    // Plain text is cut into atoms as well, so that it wraps by the same rules.
    return HintTextLayout::Build(text);
}
