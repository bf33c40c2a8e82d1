/*
 * Checks how field values turn into text and back: key hashes, numbers, time spans, dates,
 * placeholders, stored JSON and the debug stretching of labels. Many tests run a table of inputs
 * against expected text, so a change in formatting shows up as a differing row. Formatting reads
 * the current culture, a global that the fixture sets before each test.
 */
#include "Common/Errors.h"
#include "Latchery/Fields/FieldKey.h"
#include "Latchery/Fields/FieldValue.h"
#include "Latchery/Text/Culture.h"
#include "Latchery/Text/Lang.h"
#include "Latchery/Viewers/FieldLabelDebugHandler.h"
#include "Records/Record.h"

#include <cmath>

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

struct FieldTextTest : testing::Test {
    // Runs anew for each test, so a switch to de_DE in one of them doesn't reach the next.
    FieldTextTest() { Culture::Current() = Culture("en_US"); }
};

TEST_F(FieldTextTest, KeysHashUtf16Units) {
    EXPECT_EQ(FieldKey("abc").GetHashCode(), 0x1A47E90B);
    EXPECT_EQ(FieldKey("a").GetHashCode(), -468965076);
    // The hash takes one xor and one multiplication per UTF-16 unit, so the emoji counts as its
    // surrogate pair D83D DE00 and not as four UTF-8 bytes.
    EXPECT_EQ(std::uint32_t(FieldKey("😀").GetHashCode()), (((2166136261u ^ 0xD83D) * 16777619u) ^ 0xDE00) * 16777619u);
    EXPECT_EQ(FieldKey(""), FieldKey());
}

TEST_F(FieldTextTest, FloatsAreWrittenWithBoundedDecimals) {
    // Most caps the decimals and Least keeps trailing zeros: 999.999 rounds to 1000.00 and is cut
    // back to "1,000.0". With no decimals wanted the number is truncated, so 5.75 gives "5". A
    // negative that rounds to zero loses its sign, NaN is written as 0, and 1e20 stops at the
    // largest int.
    const struct {
        float Number;
        int Most, Least;
        const char* Text;
    } cases[] = {{3.14159f, 2, 0, "3.14"},   {1.999f, 2, 0, "2"},  {999.999f, 2, 1, "1,000.0"},
                 {1234.5f, 2, 0, "1,234.5"}, {3, 2, 1, "3.0"},     {1.05f, 3, 0, "1.05"},
                 {5.75f, 0, 0, "5"},         {-0.001f, 2, 0, "0"}, {-1234.5f, 1, 0, "-1,234.5"},
                 {1e-7f, 2, 0, "0"},         {NAN, 2, 0, "0"},     {1e20f, 2, 0, "2,147,483,647"}};
    for (const auto& one : cases) EXPECT_EQ(Lang::Number(one.Number, one.Most, one.Least).ToString(), one.Text);
    EXPECT_EQ(Lang::Number(-7, 3).ToString(), "-007");
    // The lowest int has no positive counterpart in an int, so writing it can't rely on negating
    // it first.
    EXPECT_EQ(CharArray().Write(std::numeric_limits<int>::min()).ToString(), "-2,147,483,648");

    Culture::Current() = Culture("de_DE");
    // Floats get the culture's group and decimal signs, while a plain int stays ungrouped. Parsing
    // follows the same culture and allows a leading blank.
    EXPECT_EQ(FieldValue(1234.5f).ToString(), "1.234,5");
    EXPECT_EQ(FieldValue(1234).ToString(), "1234");
    EXPECT_EQ(FieldValue(" 2,5").ToFloat(), 2.5f);
}

TEST_F(FieldTextTest, SpansAreWrittenInBothForms) {
    // The friendly form shows the largest unit and the one right below it, if that isn't zero: 2h
    // 45s has zero minutes, so it is "2h" and the seconds are dropped. The stopwatch form starts
    // at minutes and adds hours and days only when needed. A span of -500ms keeps its sign there,
    // but is a plain "0s" in the friendly form.
    const std::tuple<TimeSpan, const char*, const char*> cases[] = {
        {0s, "0s", "00:00.000"},         {65500ms, "1m 5s", "01:05.500"},
        {2h + 45s, "2h", "2:00:45.000"}, {26h + 184s, "1d 2h", "1:02:03:04.000"},
        {-90s, "-1m 30s", "-01:30.000"}, {-1h, "-1h", "-1:00:00.000"},
        {-500ms, "0s", "-00:00.500"}};
    for (const auto& [span, friendly, stopWatch] : cases) {
        EXPECT_EQ(Lang::Timespan(span, TimeFormat::Friendly).ToString(), friendly);
        EXPECT_EQ(Lang::Timespan(span, TimeFormat::StopWatch).ToString(), stopWatch);
    }
    // Without a chosen format a span is written with days before a dot and seven decimals of a
    // second.
    EXPECT_EQ(FieldValue(TimeSpan(-(26h + 1500ms))).ToString(), "-1.02:00:01.5000000");
}

TEST_F(FieldTextTest, DatesFollowTheCultureOrAPattern) {
    const DateTime time = DateTime::From(std::chrono::sys_days(2024y / 3 / 9) + 15h + 4min);
    EXPECT_EQ(Culture("es_ES").Format(time, "D"), "sábado, 9 de marzo de 2024");
    // A single letter such as "D" picks a standard format, while longer text is read as a pattern.
    // Quotes and the backslash keep "at" and "h" as literal text.
    EXPECT_EQ(Culture("en_US").Format(time, "dddd dd/MM/yyy 'at' HH:mm tt \\h"), "Saturday 09/03/2024 at 15:04 PM h");
    EXPECT_EQ(Culture("en_US").Format(DateTime::FromBinary(0), "yyyy-MM-dd"), "0001-01-01");
    // The top bit of the binary form marks local time, and the ticks below it are taken over
    // unchanged.
    EXPECT_EQ(DateTime::FromBinary(time.Ticks.count() | std::numeric_limits<std::int64_t>::min()),
              (DateTime{time.Ticks, DateTimeKind::Local}));
}

TEST_F(FieldTextTest, PlaceholdersAreFilledByTheirLatestBinding) {
    CharReplacer replacer;
    replacer.Bind("key", "old").Bind("key", "ñ😀").Bind("", 1234);
    // A second "[" starts the placeholder afresh, so the first one stays as text. Unknown keys
    // keep their brackets, and "[]" looks up the empty key.
    for (const auto& [text, filled] :
         {std::pair{"[[key] and [other] [", "[ñ😀 and [other] ["}, {"] []", "] 1,234"}, {"plain", "plain"}})
        EXPECT_EQ(replacer.WriteReplacedTo(CharArray::CleanShared(), text).ToString(), filled);
    // Length counts UTF-16 units: one for ñ and two for the emoji.
    EXPECT_EQ(replacer.WriteReplacedTo(CharArray::CleanShared(), "<key>", CharReplacer::DelimiterType::AngleBracket).Length(), 3);

    // Three bindings are held already and 48 more make 51, after which the next is refused.
    // Binding the same key again still takes up a place.
    for (int held = 3; held < 51; ++held) replacer.Bind("more", held);
    EXPECT_THROW(replacer.Bind("one too many", 0), InvalidOperation);
}

TEST_F(FieldTextTest, ClearedBindingsAreResetAndHandedOutAgain) {
    auto binding = CharReplacer::GetBinding<TimeSpanBinding>();
    // Kept only to compare addresses, since the replacer takes over the binding itself.
    const auto* first = binding.get();
    binding->Key = "left";
    binding->Span = 65s;
    binding->Format = TimeFormat::StopWatch;
    CharReplacer replacer;
    replacer.AddBinding(std::move(binding)).Bind("n", 2);
    EXPECT_EQ(replacer.WriteReplacedTo(CharArray::CleanShared(), "[n]: [left]").ToString(), "2: 01:05.000");

    replacer.Clear();
    EXPECT_EQ(replacer.WriteReplacedTo(CharArray::CleanShared(), "[n]: [left]").ToString(), "[n]: [left]");
    const auto again = CharReplacer::GetBinding<TimeSpanBinding>();
    // Clear hands the binding back for reuse, so the next request gets the same object. Its key,
    // span and format must be reset, or they would leak into the next user's text.
    EXPECT_EQ(again.get(), first);
    EXPECT_TRUE(again->Key.empty() && again->Span == 0s && again->Format == TimeFormat::Friendly);
}

TEST_F(FieldTextTest, AReleasedBufferCannotBeRead) {
    CharArray buffer;
    // Copying starts at index 2, and a count of -1 means up to the end. WriteDecimals adds only
    // the fraction, keeping its leading zero but not the trailing one.
    EXPECT_EQ(buffer.Write(u"abcd", 2, -1).WriteDecimals(0.05f, 3, 0).ToString(), "cd.05");
    buffer.Release();
    EXPECT_THROW(buffer.ToString(), ObjectDisposed);
}

TEST_F(FieldTextTest, ValuesSurviveAFileAndEqualOnesHashAlike) {
    const FieldValue values[] = {{},
                                 "ñ",
                                 -3,
                                 0.5f,
                                 true,
                                 Color{1, 0, 0, 1},
                                 DateTime{48h},
                                 DateTime{48h, DateTimeKind::Local},
                                 4'000'000'000u,
                                 std::int64_t(3155378975999999999),
                                 TimeSpan(-90s)};
    // The value goes through printed text and not just a Json object, so precision lost in
    // printing would show. The large 64-bit integer is beyond what a double holds exactly.
    for (const FieldValue& value : values) {
        const Json stored = Json::Parse(ToJson(value).Print());
        EXPECT_EQ(FromJson<FieldValue>(stored), value) << stored.Print();
        EXPECT_EQ(FromJson<FieldValue>(stored).GetHashCode(), value.GetHashCode()) << stored.Print();
    }
    // NaNs of either sign, and the two zeros, differ in their bits, so hashing the raw bits would
    // part values that compare equal.
    EXPECT_EQ(FieldValue(NAN).GetHashCode(), FieldValue(-NAN).GetHashCode());
    EXPECT_EQ(FieldValue(0.0f).GetHashCode(), FieldValue(-0.0f).GetHashCode());
}

TEST_F(FieldTextTest, ValuesConvertAndCompareByTheirType) {
    // Red lands in the highest byte and alpha in the lowest, and 0.5 becomes 0x80.
    EXPECT_EQ(std::uint32_t(FieldValue(Color{1, 0.5f, 0, 1}).IntValue()), 0xFF8000FF);
    EXPECT_THROW(FieldValue(Color::White).ToString(), std::out_of_range);
    EXPECT_THROW(FieldValue(TimeSpan(1)).ToBool(), std::out_of_range);
    EXPECT_TRUE(FieldValue("TRUE").ToBool());
    EXPECT_FALSE(FieldValue("1").ToBool());
    // Text must be a number as a whole; a valid start such as "12" isn't used.
    EXPECT_EQ(FieldValue("12abc").ToFloat(), 0);
    EXPECT_EQ(FieldValue(NAN), FieldValue(NAN));
    // The type is part of equality, even where both values would convert to the same number.
    EXPECT_NE(FieldValue(1), FieldValue(true));
}

TEST_F(FieldTextTest, DebuggingFindsTextOfItsOwnAndStretchesIt) {
    // Only letters outside the placeholders count, in whatever script: "/" is not enough, but "日"
    // is. In "[a[b]]" the placeholder is the inner "[b]", which leaves the "a" as text.
    for (const auto& [format, hasText] :
         {std::pair{"[Count]/[Max]", false}, {"Level [Level]", true}, {"[a[b]]", true}, {"[N] 日", true}, {"", false}})
        EXPECT_EQ(FieldLabelDebugHandler::ContainsLocalisableText(format), hasText) << format;
    FieldLabelDebugHandler handler;
    handler.SetOptions({.OverrideType = FieldLabelDebugHandler::TextOverrideType::MaxTextDynamic});
    // The text is repeated with blanks between up to three times its length: 5 characters give 15.
    // Characters are counted, not bytes, or the é would make it longer.
    EXPECT_EQ(handler.GetDebugOverriddenText("Héllo", ""), "Héllo Héllo Hél");
    handler.SetOptions({.OverrideType = FieldLabelDebugHandler::TextOverrideType::MaxTextFixed});
    // The fixed length is reached even from an empty text, by the blanks alone.
    EXPECT_EQ(handler.GetDebugOverriddenText("", ""), std::string(100, ' '));
}

}  // namespace
