// Cuts a line into pieces that share one hint, and says where it may wrap: for languages with spaces and for those without.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct HintPayload;

struct HintSpannedText {
    std::string Token;  // wrapped in the rich-text tags that cover it in the line
    std::optional<std::string> HintText;
    std::optional<std::string> HintPhrase;  // all that the hint is for, as written in the line
    bool BreakBefore = false;

    bool HasHint() const { return HintText && !HintText->empty(); }
    bool operator==(const HintSpannedText&) const = default;
};

class HintTextLayout {
public:
    static std::vector<HintSpannedText> Build(std::string_view text, const HintPayload* hints = nullptr);

    // Not before closing punctuation, and not after opening punctuation. An apostrophe is both.
    static bool CanBreakBefore(char32_t previous, char32_t next);

private:
    // Places in the text without its tags.
    struct HintRange {
        std::size_t Start, End;
        std::string Hint, Phrase;
    };
    struct TagRange {
        std::size_t Start, End;
        std::u32string Open, Close;
        bool Covers(std::size_t index) const { return Start <= index && index < End; }
    };
    static std::u32string StripTags(const std::u32string& text, std::vector<TagRange>& tags);
    static std::vector<HintRange> ResolveHintRanges(const std::u32string& plain, const HintPayload* hints);
    static int HintIndexAt(const std::vector<HintRange>& ranges, std::size_t& cursor, std::size_t index);
    static bool IsTagBoundary(const std::vector<TagRange>& tags, std::size_t index);
    static std::string WrapInTags(const std::vector<TagRange>& tags, std::size_t start, std::u32string_view segment);
};
