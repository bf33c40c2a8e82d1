// Splits a text with tags into plain text and runs of one look.
#pragma once
#include "Maths/Color.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// From Start up to the next run's start.
struct RichTextRun {
    std::size_t Start = 0;
    bool Bold = false, Italic = false, Underlined = false, Struck = false;
    std::optional<Color> Tint;
    std::optional<float> Size;
    bool operator==(const RichTextRun&) const = default;
};

struct RichText {
    std::string Plain;
    std::vector<RichTextRun> Runs;  // at least one

    // Sizes in per cent refer to the given one. Unknown and malformed tags stay in the text as they are.
    static RichText Parse(std::string_view text, float size);
    static RichText Verbatim(std::string_view text) { return {std::string(text), {RichTextRun{}}}; }
};
