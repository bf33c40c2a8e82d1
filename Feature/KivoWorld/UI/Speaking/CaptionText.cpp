/*
 * Turns a reply's marked-up text into one plain line, and that line into pieces that can be
 * revealed one after another. ToCaptionLine comes first, since it moves the timings from the bytes
 * of the marked-up text to the bytes of the line. BuildCaptionText then takes that line with the
 * moved timings, and cuts the atoms of the layout further where a timed word begins inside one.
 */
#include "UI/Speaking/CaptionText.h"

#include "UI/TextCharacters.h"

#include <cctype>
#include <utility>

namespace {

// The first word that begins inside the atom makes no cut: what stands before it, such as "¿", stays with it.
void CutAtWords(const HintSpannedText& atom, int offset, const std::vector<CaptionTiming>& timings,
                std::vector<HintSpannedText>& pieces) {
    const std::string& token = atom.Token;
    int start = 0, previous = -1;
    bool breakBefore = atom.BreakBefore;
    for (const CaptionTiming& timing : timings) {
        const int cut = timing.Start - offset;
        // Skips words outside this atom and starts that don't move forward, so no cut leaves an
        // empty piece. With offset 0, a token of 9 bytes and starts 0, 3 and 6, the 0 only sets
        // previous, and 3 and 6 cut the token into three pieces of 3 bytes.
        if (cut <= previous || cut >= std::ssize(token)) continue;
        if (std::exchange(previous, cut) < 0) continue;
        pieces.push_back({.Token = token.substr(start, cut - start), .BreakBefore = breakBefore});
        breakBefore =
            HintTextLayout::CanBreakBefore(ToCodePoints(pieces.back().Token).back(), ToCodePoints(token.substr(cut)).front());
        start = cut;
    }
    pieces.push_back({.Token = token.substr(start), .BreakBefore = breakBefore});
}

// A tag, unlike a "<3", begins with a name.
bool IsTag(std::string_view tag) {
    const unsigned char first = tag.size() < 2 ? ' ' : static_cast<unsigned char>(tag[1]);
    return first == '/' || first >= 0x80 || std::isalpha(first) != 0;
}

bool IsLineBreak(std::string_view tag) { return tag.starts_with("<br") || tag == "</p"; }

}  // namespace

CaptionLine ToCaptionLine(const std::string& text, std::vector<CaptionTiming> timings) {
    std::string line;
    std::vector<int> places;  // in the line, of each byte of the text and of its end
    for (std::size_t i = 0; i < text.size(); i = places.size()) {
        const auto tagEnd = text[i] == '<' ? text.find('>', i) : text.npos;
        const bool isTag = tagEnd != text.npos && IsTag(std::string_view(text).substr(i, tagEnd - i));
        // All bytes of a tag get the same place, and the new size is also the next i. In "Hi
        // <b>you</b>" the word at bytes 6 to 9 moves to 3 to 6.
        places.resize(isTag ? tagEnd + 1 : i + 1, int(line.size()));
        const bool isBlank = isTag ? IsLineBreak(std::string_view(text).substr(i, tagEnd - i))
                                   : std::isspace(static_cast<unsigned char>(text[i])) != 0;
        if (isBlank && !line.empty() && line.back() != ' ') line += ' ';
        if (!isBlank && !isTag) line += text[i];
    }
    if (line.ends_with(' ')) line.pop_back();
    // One entry more than the text has bytes, so that a word may end where the text ends. Timings
    // must lie between 0 and text.size().
    places.push_back(int(line.size()));
    for (auto& [start, end, seconds] : timings) {
        start = places[std::size_t(start)];
        end = places[std::size_t(end)];
    }
    return {std::move(line), std::move(timings)};
}

std::vector<HintSpannedText> BuildCaptionText(const std::string& text, const std::vector<CaptionTiming>& timings) {
    std::vector<HintSpannedText> pieces;
    int offset = 0;
    for (const HintSpannedText& atom : HintTextLayout::Build(text + " ")) {
        CutAtWords(atom, offset, timings, pieces);
        // Sums of token sizes are places in the text only as long as the tokens join up to it
        // without gaps.
        offset += int(atom.Token.size());
    }
    return pieces;
}
