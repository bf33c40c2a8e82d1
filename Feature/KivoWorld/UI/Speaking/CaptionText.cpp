#include "UI/Speaking/CaptionText.h"

#include "UI/TextCharacters.h"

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
        if (cut <= previous || cut >= std::ssize(token)) continue;
        if (std::exchange(previous, cut) < 0) continue;
        pieces.push_back({.Token = token.substr(start, cut - start), .BreakBefore = breakBefore});
        breakBefore =
            HintTextLayout::CanBreakBefore(ToCodePoints(pieces.back().Token).back(), ToCodePoints(token.substr(cut)).front());
        start = cut;
    }
    pieces.push_back({.Token = token.substr(start), .BreakBefore = breakBefore});
}

}  // namespace

std::vector<HintSpannedText> BuildCaptionText(const std::string& text, const std::vector<CaptionTiming>& timings) {
    std::vector<HintSpannedText> pieces;
    int offset = 0;
    for (const HintSpannedText& atom : HintTextLayout::Build(text + " ")) {
        CutAtWords(atom, offset, timings, pieces);
        offset += int(atom.Token.size());
    }
    return pieces;
}
