/*
 * Runs a dialogue session forward and sorts its lines into one page: tagged lines go to their
 * slots, the others to the body in the order they were spoken.
 */
#include "Reading/DocumentReader.h"

#include "Dialogue/DialogueSession.h"
#include "Dialogue/HintManager.h"
#include "Foundation/KivoWorldLog.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

std::vector<HintSpannedText> LayOutWithHints(const DialogueLine& line, const IHintManager& hints) {
    HintPayload payload;
    return HintTextLayout::Build(line.Text, hints.TryGetHintsForLine(line.LineId, payload) ? &payload : nullptr);
}

}  // namespace

std::vector<DocumentBodyLine> DocumentReader::Read(DialogueSession& session, const IHintManager& hints,
                                                   const std::string& surface, const std::vector<Slot>& slots) {
    std::vector<DocumentBodyLine> body;
    // Stops at the first element that isn't a line and leaves the session there, so the
    // diagnostics after the loop look at that element.
    for (; session.Current().IsLine(); session.Advance()) {
        const DialogueLine& line = session.Current().Line;
        // With slots for a title and then a signature, a line that has both tags fills the title
        // alone.
        const auto slot = std::ranges::find_if(slots, [&](const Slot& one) { return line.Metadata.HasTag(one.Tag); });
        if (slot == slots.end()) {
            body.push_back({line.Text, line.LineId, LayOutWithHints(line, hints)});
        } else if (slot->Target) {
            // Text already in the target counts as an earlier line, so callers should pass empty
            // targets.
            if (!slot->Target->empty())
                KivoWorldLog.Error(fmt::format("{} node '{}' has more than one #{} line; the last one wins", surface,
                                               session.Current().Node.NodeName, slot->Tag));
            *slot->Target = LayOutWithHints(line, hints);
        }
    }
    DialogueContentDiagnostics::LogUnsupported(session.Current(), surface);
    return body;
}
