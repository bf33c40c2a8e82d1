/*
 * Walks once through the text, copies what isn't a tag into Plain and keeps a list of the tags
 * that are open. Whenever that list changes, a new run starts whose look is worked out afresh from
 * the whole list, so tags may close in another order than they opened. Starts are byte offsets
 * into Plain and rise strictly; the last run may be empty, as after a closing tag at the very end.
 */
#include "Text/RichText.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <utility>

namespace {

// Each open tag counts for every run that it covers; further ones are dropped.
constexpr std::size_t MostOpenTags = 32;
constexpr std::size_t LongestTag = 100;  // in bytes: a longer one is none of ours

constexpr std::array<std::pair<std::string_view, std::uint32_t>, 11> NamedColors{{{"black", 0x000000},
                                                                                  {"white", 0xffffff},
                                                                                  {"red", 0xff0000},
                                                                                  {"green", 0x008000},
                                                                                  {"blue", 0x0000ff},
                                                                                  {"yellow", 0xffff00},
                                                                                  {"orange", 0xff8000},
                                                                                  {"purple", 0xa020f0},
                                                                                  {"grey", 0x808080},
                                                                                  {"lightblue", 0xadd8e6},
                                                                                  {"cyan", 0x00ffff}}};

Color FromRgb(std::uint32_t rgb, std::uint32_t alpha = 255) {
    return ToColor(Color32{std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb), std::uint8_t(alpha)});
}

// Takes a name from the table in lower case, or # with exactly 6 or 8 hex digits. "#ff800080" is
// split into ff8000 and the alpha 0x80, which is 128.
std::optional<Color> ParseColor(std::string_view value) {
    if (!value.starts_with('#')) {
        const auto* named = std::ranges::find(NamedColors, value, &std::pair<std::string_view, std::uint32_t>::first);
        return named == NamedColors.end() ? std::nullopt : std::optional(FromRgb(named->second));
    }
    value.remove_prefix(1);
    std::uint32_t digits = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), digits, 16);
    // Stray characters after the digits make the whole value invalid.
    if (error != std::errc() || end != value.data() + value.size()) return std::nullopt;
    if (value.size() == 6) return FromRgb(digits);
    if (value.size() == 8) return FromRgb(digits >> 8, digits & 255);
    return std::nullopt;
}

// With a size of 20, "150%" gives 30, while "24" and "24px" both give 24. The limits apply to the
// number as written, before the per cent are worked out; a NaN fails them too.
std::optional<float> ParseSize(std::string_view value, float size) {
    float number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    const std::string_view unit = value.substr(std::size_t(end - value.data()));
    if (error != std::errc() || !(number > 0 && number < 10000)) return std::nullopt;
    if (unit == "%") return size * number / 100;
    return unit.empty() || unit == "px" ? std::optional(number) : std::nullopt;
}

// What the tag does to the run, or false when it is none of ours.
bool Apply(RichTextRun& run, std::string_view name, std::string_view value, float size) {
    // A failed value also empties the field, so a run for which this returned false must not be
    // used.
    if (name == "color") return (run.Tint = ParseColor(value)).has_value();
    if (name == "size") return (run.Size = ParseSize(value, size)).has_value();
    if (!value.empty()) return false;
    if (name == "b") return run.Bold = true;
    if (name == "i") return run.Italic = true;
    if (name == "u") return run.Underlined = true;
    if (name == "s") return run.Struck = true;
    return false;
}

// Both are views into the text given to Parse, so they need no copies but must not outlive that
// call.
struct OpenTag {
    std::string_view Name, Value;
};

}  // namespace

RichText RichText::Parse(std::string_view text, float size) {
    RichText result{{}, {RichTextRun{}}};
    std::vector<OpenTag> open;
    const auto startRun = [&] {
        RichTextRun run;
        run.Start = result.Plain.size();
        // In the order of opening, so that the innermost color or size wins.
        for (const OpenTag& tag : open) Apply(run, tag.Name, tag.Value, size);
        // With no text in between, the new run replaces the last one: "<b><i>x" ends up with a
        // single run at 0 that is bold and italic.
        if (result.Runs.back().Start == run.Start) result.Runs.pop_back();
        result.Runs.push_back(run);
    };
    const auto consume = [&](std::string_view tag) {
        if (tag == "br") return result.Plain += '\n', true;
        if (tag.starts_with('/')) {
            const auto opened =
                std::find_if(open.rbegin(), open.rend(), [&](const OpenTag& o) { return o.Name == tag.substr(1); });
            if (opened == open.rend()) return false;
            // A reverse iterator's base is one element further on, so the step with next makes it
            // point to the found tag. In "<b><i>x</b>y" this leaves i open, and y is italic only.
            open.erase(std::next(opened).base());
            return startRun(), true;
        }
        const std::size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        std::string_view value = equals == std::string_view::npos ? "" : tag.substr(equals + 1);
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        // Tried on a spare run first, so that the list holds only tags that work and startRun
        // needn't check again.
        RichTextRun trial;
        if (!Apply(trial, name, value, size)) return false;
        if (open.size() < MostOpenTags) open.push_back({name, value});
        return startRun(), true;
    };

    while (!text.empty()) {
        const std::size_t tagStart = std::min(text.find('<'), text.size());
        result.Plain += text.substr(0, tagStart);
        text.remove_prefix(tagStart);
        if (text.empty()) break;
        // The limit also bounds the search after each <, even in a long text full of them.
        const std::size_t tagEnd = text.substr(0, LongestTag).find('>');
        if (tagEnd != std::string_view::npos && consume(text.substr(1, tagEnd - 1))) {
            text.remove_prefix(tagEnd + 1);
        } else {
            // Only the bracket is taken, as a real tag may follow inside: "<<b>x" becomes "<x"
            // with a bold x.
            result.Plain += '<';
            text.remove_prefix(1);
        }
    }
    return result;
}
