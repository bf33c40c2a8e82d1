/*
 * Strips the rich-text tags from a line, finds the hinted phrases in what is left and cuts it into
 * atoms that are each blank or not, under one hint or none, and under the same tags throughout.
 * Build gets the plain text and tag ranges from StripTags and the hint ranges from
 * ResolveHintRanges, then makes one pass that starts an atom wherever one of these changes.
 * Positions are code point indices into the plain text. The tokens in order give that text back,
 * each with its own copy of the tags.
 */
#include "UI/Dialogue/HintTextLayout.h"

#include "Content/NarrelPayload.h"
#include "Foundation/KivoWorldLog.h"
#include "UI/TextCharacters.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr std::size_t MostOpenTags = 32;  // each is repeated on every atom that it covers; further ones are dropped

constexpr std::u32string_view Apostrophes = U"'\u2018\u2019\u02BC";
constexpr std::u32string_view Closing =
    U",.!?;:)]}\u00BB\u2026\u3001\u3002\uFF0C\uFF0E\uFF01\uFF1F\uFF1B\uFF1A\uFF09\uFF3D\uFF5D"
    U"\u300D\u300F\u3009\u300B\u3015\u3017\u3011\u201D";
constexpr std::u32string_view Opening =
    U"([{\u00AB\u00A1\u00BF\uFF08\uFF3B\uFF5B\u300C\u300E\u3008\u300A\u3014\u3016\u3010\u201C";

// One sign replaces one sign, so an index found in the normalized text also holds in the original.
std::u32string NormalizeApostrophes(std::u32string text) {
    std::ranges::replace_if(text, [](char32_t sign) { return Apostrophes.contains(sign); }, U'\'');
    return text;
}

}  // namespace

bool HintTextLayout::CanBreakBefore(char32_t previous, char32_t next) {
    if (Apostrophes.contains(previous) || Apostrophes.contains(next)) return false;
    return !Opening.contains(previous) && !Closing.contains(next);
}

std::vector<HintSpannedText> HintTextLayout::Build(std::string_view text, const HintPayload* hints) {
    std::vector<HintSpannedText> atoms;
    std::vector<TagRange> tags;
    const auto plain = StripTags(ToCodePoints(text), tags);
    if (plain.empty()) return atoms;
    const auto ranges = ResolveHintRanges(plain, hints);

    std::size_t cursor = 0, start = 0;
    bool isBlank = IsWhiteSpace(plain[0]), wasBlank = false;
    int hint = HintIndexAt(ranges, cursor, 0), lastHint = hint;
    char32_t lastSign = 0;  // of the latest word
    // Goes one step past the last character, so that the final atom is written too.
    for (std::size_t i = 1; i <= plain.size(); ++i) {
        const bool isEnd = i == plain.size();
        const bool isNextBlank = !isEnd && IsWhiteSpace(plain[i]);
        const int nextHint = isEnd ? -1 : HintIndexAt(ranges, cursor, i);
        if (!isEnd && isNextBlank == isBlank && nextHint == hint && !IsTagBoundary(tags, i)) continue;

        auto& atom = atoms.emplace_back();
        atom.Token = WrapInTags(tags, start, std::u32string_view(plain).substr(start, i - start));
        if (hint >= 0) {
            atom.HintText = ranges[std::size_t(hint)].Hint;
            atom.HintPhrase = ranges[std::size_t(hint)].Phrase;
        }
        if (!isBlank) {
            // A blank never breaks, and a change of hint may break without a blank. In "Hola,
            // amigo" with a hint for "Hola", the comma follows a change of hint but is closing
            // punctuation, so it stays; "amigo" follows a blank and may start a row.
            atom.BreakBefore = (wasBlank || hint != lastHint) && CanBreakBefore(lastSign, plain[start]);
            lastSign = plain[i - 1];
        }
        wasBlank = isBlank;
        lastHint = hint;
        start = i;
        isBlank = isNextBlank;
        hint = nextHint;
    }
    return atoms;
}

std::u32string HintTextLayout::StripTags(const std::u32string& text, std::vector<TagRange>& tags) {
    struct OpenTag {
        std::size_t Start;
        std::u32string Name, Text;
    };
    std::vector<OpenTag> open;
    std::u32string plain;
    std::size_t end = text.find(U'>');  // of the next tag
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Searched anew only once it has been passed, and not again after npos, which keeps the
        // scan linear. An opening bracket with no closing one after it stays in the text.
        if (end < i) end = text.find(U'>', i);
        if (text[i] != U'<' || end == text.npos) {
            plain += text[i];
            continue;
        }
        const auto whole = text.substr(i, end + 1 - i), inner = text.substr(i + 1, end - i - 1);
        i = end;
        // Empty and self-closing tags vanish from the text and cover nothing.
        if (inner.empty() || inner.ends_with(U'/')) continue;
        if (!inner.starts_with(U'/')) {
            if (open.size() < MostOpenTags) open.push_back({plain.size(), inner.substr(0, inner.find_first_of(U" =")), whole});
            continue;
        }
        // Closes the innermost open tag of that name and leaves the others open. A closing tag
        // that matches none is dropped.
        const auto opened = std::ranges::find(open | std::views::reverse, inner.substr(1), &OpenTag::Name);
        if (opened == open.rend()) continue;
        tags.push_back({opened->Start, plain.size(), opened->Text, whole});
        // The base of a reverse iterator is one element further on, hence the step before erasing.
        open.erase(std::next(opened).base());
    }
    // Tags left open reach to the end of the text and get a closing tag made from their name.
    for (const auto& tag : open) tags.push_back({tag.Start, plain.size(), tag.Text, U"</" + tag.Name + U">"});
    std::ranges::stable_sort(tags, [](const TagRange& a, const TagRange& b) {
        return a.Start != b.Start ? a.Start < b.Start : a.End > b.End;  // outer tags first
    });
    return plain;
}

std::vector<HintTextLayout::HintRange> HintTextLayout::ResolveHintRanges(const std::u32string& plain, const HintPayload* hints) {
    std::vector<HintRange> ranges;
    if (!hints) return ranges;
    const auto normalized = NormalizeApostrophes(plain);
    for (const auto& token : hints->Tokens) {
        if (token.Token.empty() || token.Translation.empty()) continue;
        const auto wanted = NormalizeApostrophes(ToCodePoints(token.Token));
        auto found = normalized.find(wanted);
        // Hits don't overlap, as the search goes on behind the last one: in "da da da", occurrence
        // 2 of "da" is at index 3. A value of 1 or less takes the first.
        for (int occurrence = 1; occurrence < token.Occurrence && found != normalized.npos; ++occurrence)
            found = normalized.find(wanted, found + wanted.size());
        if (found == normalized.npos) {
            KivoWorldLog.Error("Hint token \"" + token.Token + "\" (occurrence " + std::to_string(token.Occurrence) +
                               ") is not in the line");
            continue;
        }
        ranges.push_back({found, found + wanted.size(), token.Translation, ToUtf8(plain.substr(found, wanted.size()))});
    }
    std::ranges::stable_sort(ranges, {}, &HintRange::Start);
    return ranges;
}

// The cursor only moves forward, so the index must not fall between calls. Where ranges overlap,
// the earlier one holds to its end: with 0 to 5 and 3 to 8, index 4 gives 0 and index 5 gives 1.
int HintTextLayout::HintIndexAt(const std::vector<HintRange>& ranges, std::size_t& cursor, std::size_t index) {
    while (cursor < ranges.size() && ranges[cursor].End <= index) ++cursor;
    return cursor < ranges.size() && index >= ranges[cursor].Start ? int(cursor) : -1;
}

bool HintTextLayout::IsTagBoundary(const std::vector<TagRange>& tags, std::size_t index) {
    return std::ranges::any_of(tags, [index](const TagRange& tag) { return tag.Start == index || tag.End == index; });
}

// The start speaks for the whole segment, because Build cuts at each tag boundary. Closing in
// reverse nests even crossed tags properly within one atom.
std::string HintTextLayout::WrapInTags(const std::vector<TagRange>& tags, std::size_t start, std::u32string_view segment) {
    std::u32string wrapped;
    for (const auto& tag : tags)
        if (tag.Covers(start)) wrapped += tag.Open;
    wrapped += segment;
    for (const auto& tag : tags | std::views::reverse)
        if (tag.Covers(start)) wrapped += tag.Close;
    return ToUtf8(wrapped);
}
