/*
 * Checks the layout and drawing of texts with real fonts: wrapping, carets, sizes, overflow, glyph
 * pages, colors and missing characters. Layout turns a text, a style and a box into lines, and
 * Draw turns that layout into quads on shared glyph pages. Font metrics aren't spelled out, so
 * most expectations compare one measurement with another or allow a tolerance. Each test has its
 * own engine and style, which it changes as it goes.
 */
#include "Display/SvgPicture.h"
#include "Display/Texture.h"
#include "Support/KeptLog.h"
#include "Support/TemporaryFolder.h"
#include "Text/RichText.h"
#include "Text/TextEngine.h"

#include <gmock/gmock.h>

namespace {

struct TextEngineTest : testing::Test {
    TextEngine Text;
    TextStyle Style;

    float WidthOf(std::string_view text) { return Text.Measure(text, Style).x; }
};

TEST_F(TextEngineTest, WrapsWholeWordsAndNeverWrapsAtItsOwnWidth) {
    const std::string text = "El perro come una manzana";
    const float whole = WidthOf(text);
    // A box of exactly the measured width must hold the text. A rounding error between Measure and
    // Layout would push the last word onto a second line.
    EXPECT_EQ(Text.Layout(text, Style, {whole, Unlimited})->Lines().size(), 1U);

    const auto narrow = Text.Layout(text, Style, {whole * 0.6f, Unlimited});
    ASSERT_GT(narrow->Lines().size(), 1U);
    EXPECT_LE(narrow->Size().x, whole * 0.6f + 0.01f);
    // Start is an index into the text, so a line that doesn't open the text has to follow a blank.
    for (const TextLine& line : narrow->Lines()) EXPECT_TRUE(line.Start == 0 || text[line.Start - 1] == ' ') << line.Start;

    Style.Wraps = false;
    EXPECT_EQ(Text.Layout(text, Style, {whole * 0.6f, Unlimited})->Lines().size(), 1U);
}

TEST_F(TextEngineTest, BlanksHaveTheirWidth) {
    EXPECT_GT(WidthOf(" "), 1);
    EXPECT_NEAR(WidthOf("uno dos"), WidthOf("uno") + WidthOf(" ") + WidthOf("dos"), 1);
    EXPECT_GT(Text.Measure("", Style).y, 10) << "an empty text is one line high";
    EXPECT_EQ(Text.Measure("", Style).x, 0);
}

TEST_F(TextEngineTest, CaretsFollowTheLetters) {
    const std::string text = "añadir";
    const auto layout = Text.Layout(text, Style);
    EXPECT_FLOAT_EQ(layout->CaretAt(0).x, 0);
    // Positions count bytes of UTF-8 and not letters: "a" takes one and "ñ" two, so 3 is the place
    // after "añ".
    EXPECT_NEAR(layout->CaretAt(3).x, WidthOf("añ"), 0.5f);
    // A position past the end counts as the end.
    EXPECT_NEAR(layout->CaretAt(1000).x, layout->Size().x, 0.01f);

    const auto lines = Text.Layout("uno\ndos", Style);
    // Byte 4 is the first one after the line break, so the caret stands at the left edge of the
    // second line.
    EXPECT_FLOAT_EQ(lines->CaretAt(4).x, 0);
    EXPECT_GT(lines->CaretAt(4).y, 10);
}

TEST_F(TextEngineTest, SizeAdaptsToTheBox) {
    Style.AutoSize = {8, 60};
    Style.Wraps = false;
    const auto layout = Text.Layout("Hola", Style, {100, 30});
    EXPECT_GT(layout->FontSize(), 12);
    EXPECT_LE(layout->Size().x, 100.1f);
    EXPECT_LE(layout->Size().y, 30.1f);
    // Nothing fits this box, so the size stops at the lower bound, even though the text then
    // sticks out. Without a box nothing limits it, and it takes the upper bound.
    EXPECT_EQ(Text.Layout("Hola", Style, {1, 1})->FontSize(), 8);
    EXPECT_EQ(Text.Layout("Hola", Style)->FontSize(), 60);
}

TEST_F(TextEngineTest, OverflowIsCutToTheBox) {
    const std::string text = "Una frase muy larga que no cabe en la caja de ninguna manera";
    const Vector2 box{120, 45};
    Style.Overflow = TextOverflow::Ellipsis;
    // The box is high enough for two lines, so the rest is dropped.
    EXPECT_EQ(Text.Layout(text, Style, box)->Lines().size(), 2U);
    Style.Overflow = TextOverflow::Truncate;
    EXPECT_LE(Text.Layout(text, Style, box)->Size().y, 45);
    Style.Overflow = TextOverflow::Visible;
    EXPECT_GT(Text.Layout(text, Style, box)->Size().y, 45);
    Style.Overflow = TextOverflow::Ellipsis;
    // On a single line the ellipsis has to cut by width instead of height.
    Style.Wraps = false;
    EXPECT_LE(Text.Layout(text, Style, box)->Size().x, 120.1f);
}

TEST_F(TextEngineTest, AskingAgainIsFreeAndGlyphsAreShared) {
    // Compares the pointers: the second call returns the very same layout.
    EXPECT_EQ(Text.Layout("Hola", Style), Text.Layout("Hola", Style));

    const auto quads = [&](std::string_view text) { return Text.Draw(*Text.Layout(text, Style), {}, 2); };
    const auto first = quads("oo");
    ASSERT_EQ(first.size(), 2U);
    const long revision = Text.Pages()[0]->Revision();
    quads("oo");
    // The revision stands for the page's content. It stays the same because the glyph was already
    // there at this scale.
    EXPECT_EQ(Text.Pages()[0]->Revision(), revision);
}

TEST_F(TextEngineTest, TheGlyphPageGrowsWhenItIsFull) {
    const auto alphabet = Text.Layout("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz", Style);
    EXPECT_EQ(Text.Pages()[0]->Width(), 512);
    // Every new scale needs glyphs of its own, so the page fills up until a second one is opened.
    for (float scale = 4; Text.Pages().size() == 1; ++scale) Text.Draw(*alphabet, {}, scale);
    const int edition = Text.Edition();
    // Brings the glyphs back to a single page of twice the width. The new edition says that quads
    // drawn earlier no longer match the pages.
    Text.Trim();
    EXPECT_NE(Text.Edition(), edition);
    ASSERT_EQ(Text.Pages().size(), 1U);
    EXPECT_EQ(Text.Pages()[0]->Width(), 1024);
    const auto quad = Text.Draw(*alphabet, {}, 1)[0];
    // Source is a fraction of the page, so times 1024 it gives pixels, which at scale 1 equal the
    // width on the screen. A fraction still based on 512 would come out wrong.
    EXPECT_FLOAT_EQ(quad.Source.Width * 1024, quad.Place.Width);
}

TEST_F(TextEngineTest, ColorsComeFromTheLookAndFromTags) {
    const auto quads = Text.Draw(*Text.Layout("a<color=#FF0000>b</color>😀☎️", Style), {.Face = {0, 0, 1, 0.5f}}, 1);
    // The telephone is two code points, the sign and a selector that asks for the emoji, but makes
    // one quad.
    ASSERT_EQ(quads.size(), 4U);
    EXPECT_EQ(quads[0].Tint, (Color{0, 0, 1, 0.5f}));
    // The tag sets the color, while the opacity of 0.5 still comes from the look. The same goes
    // for the white tint of the emoji, which leaves their own colors as they are.
    EXPECT_EQ(quads[1].Tint, (Color{1, 0, 0, 0.5f}));
    EXPECT_EQ(quads[2].Tint, (Color{1, 1, 1, 0.5f})) << "an emoji keeps its own colors";
    EXPECT_EQ(quads[3].Tint, quads[2].Tint) << "also one that another face has as a plain sign";
    EXPECT_NEAR(quads[2].Place.Height, Style.Size, 0.4f * Style.Size) << "and is as large as the letters";
}

TEST_F(TextEngineTest, AFaceOrACharacterThatTheAppLacksIsLoggedOnce) {
    const KeptLog log;
    // Writes in bold as well as in the default weight, so that both have to find the characters,
    // and so that a gap has two chances to be logged twice.
    const auto write = [this](std::string_view text, const std::string& family = {}) {
        Text.Draw(*Text.Layout(text, {.Family = family, .Weight = 700}), {}, 1);
        Text.Draw(*Text.Layout(text, {.Family = family}), {}, 1);
    };
    for (const auto* text :
         {"Añadir … «sí» – 5 €", "Привет Ελλάδα", "日本語 简体 한국어", "→ ★ ✓", "😀 ❤️ 👍🏽 👩‍👧"})
        write(text);
    write("Hola", "Noto Serif");
    EXPECT_THAT(log.Messages(LogLevel::Warning), testing::IsEmpty());

    for (int i = 0; i < 2; ++i) {
        write("ไทย");
        // The number makes a new text in each round, so a layout that is kept from before can't be
        // why the message comes once. The message names just Times, as Noto Serif is there.
        write("Hola" + std::to_string(i), "Noto Serif, Times");
    }
    EXPECT_THAT(log.Messages(LogLevel::Warning),
                testing::ElementsAre("The app's fonts don't have ไ (U+0E44) ท (U+0E17) ย (U+0E22)"));
    EXPECT_THAT(log.Messages(LogLevel::Error),
                testing::ElementsAre("The app has no font \"Times\". Its texts are in another one."));
}

TEST_F(TextEngineTest, NothingIsWrittenWithTheFontsOfTheMachine) {
    const TemporaryFolder files;
    files.Write("Hola.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="90" height="30">
        <text x="5" y="20" font-family="Quicksand">Hola</text></svg>)");
    const auto picture = [&] { return LoadSvg(files.Path + "/Hola.svg", 1).Pixels; };
    const auto written = picture();

    const KeptLog log;
    TextEngine withoutFonts("Nowhere");
    EXPECT_TRUE(withoutFonts.Draw(*withoutFonts.Layout("Hola", Style), {}, 1).empty());
    // LoadSvg isn't given an engine, yet its picture changes once an engine without fonts exists.
    // Texts in pictures therefore depend on the app's fonts, and a font of the same name on the
    // machine doesn't step in.
    EXPECT_NE(picture(), written);
}

TEST(RichTextTest, KeepsWhatIsNoTag) {
    struct Case {
        // Runs counts the stretches of one style: "a <b>b</b> c" has three. Unknown tags and
        // broken colors stay in the text as they were written, and a tag that isn't closed lasts
        // to the end.
        std::string_view Text, Plain;
        std::size_t Runs;
    };
    for (const Case& c : {Case{"a <b>b</b> c", "a b c", 3}, Case{"1 < 2 > 0", "1 < 2 > 0", 1}, Case{"<b>open", "open", 1},
                          Case{"<wow>x</wow>", "<wow>x</wow>", 1}, Case{"<color=#12>x", "<color=#12>x", 1},
                          Case{"a<br>b", "a\nb", 1}, Case{"x <", "x <", 1}, Case{"<i><b>x</i>y</b>", "xy", 3}}) {
        const RichText parsed = RichText::Parse(c.Text, 16);
        EXPECT_EQ(parsed.Plain, c.Plain);
        EXPECT_EQ(parsed.Runs.size(), c.Runs) << c.Text;
    }
    // A percentage refers to the size that is passed in: 150% of 20 is 30.
    EXPECT_EQ(RichText::Parse("<size=150%>x", 20).Runs[0].Size, 30);
}

}  // namespace
