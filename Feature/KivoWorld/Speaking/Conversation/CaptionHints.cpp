/*
 * Checks each hint's place against the caption's text and finds the number of the occurrence that
 * starts there. Places are counted in UTF-16 units but searched in bytes, so they are converted
 * first.
 */
#include "Speaking/Conversation/CaptionHints.h"

#include "Conversation/VideoCallResponses.h"
#include "UI/TextCharacters.h"

namespace {

// Which occurrence of its token the hint covers, counted from 1 and without overlaps.
std::optional<int> FindOccurrence(const std::string& text, const TranscriptHint& hint) {
    const std::string& token = hint.RawToken;
    if (token.empty() || hint.HintStartIndex < 0 || hint.HintEndIndex > CountUtf16Units(text)) return {};
    // Subtracts in 64 bits, as a very negative end would overflow an int.
    if (std::int64_t(hint.HintEndIndex) - hint.HintStartIndex != CountUtf16Units(token)) return {};

    const std::size_t start = ByteAtUtf16Unit(text, hint.HintStartIndex);
    int occurrence = 1;
    // Steps over whole tokens: for "aa" in "aaaa", start 2 is occurrence 2, while start 1 is never
    // met and gives nothing. A failed search returns npos, which also ends the loop.
    std::size_t match = text.find(token);
    for (; match < start; ++occurrence) match = text.find(token, match + token.size());
    if (match != start) return {};
    return occurrence;
}

}  // namespace

std::optional<HintPayload> ConvertCaptionHints(const AnnotatedCaption& caption) {
    if (!caption.Text || !caption.Metadata) return {};
    HintPayload payload;
    for (const TranscriptHint& hint : caption.Metadata->Hints) {
        const auto occurrence = FindOccurrence(*caption.Text, hint);
        if (occurrence && !hint.HintContent.empty())
            payload.Tokens.push_back({.Token = hint.RawToken, .Occurrence = *occurrence, .Translation = hint.HintContent});
    }
    return payload;
}
