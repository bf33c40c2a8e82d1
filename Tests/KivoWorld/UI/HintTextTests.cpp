/*
 * Checks how a line of dialogue is cut into pieces that carry hints, and how a tap on such a piece
 * opens the popup. The first tests call HintTextLayout::Build on plain strings and compare the
 * pieces, where a line may wrap, and what happens to tags and missing tokens. The later ones pass
 * those pieces through ClusterHintedText into a real element tree, where the callback given to it
 * shows the popup, and measure bounds after a layout.
 */
#include "Content/NarrelPayload.h"
#include "KivoWorld/UI/InterfaceFixture.h"
#include "Support/KeptLog.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "UI/TextCharacters.h"
#include "UI/VisualElementExtensions.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct HintCase {
    const char* Name;
    std::string Text;
    // Each token names its text, which occurrence of it is meant, and the hint. Occurrences count
    // from 1, and a 0 finds the first one as well.
    std::vector<HintTokenPayload> Tokens;
    // The pieces in order: "|" where a line may wrap, "(hint)" behind a hinted one.
    std::string Pieces;
};

class HintTextLayoutTest : public testing::TestWithParam<HintCase> {};

TEST_P(HintTextLayoutTest, CutsTheLine) {
    const HintPayload hints{"", GetParam().Tokens};
    std::string pieces;
    // The mark belongs to the piece after the blank, so a blank stays at the end of its line and
    // the next word starts the new one: "[Un][ ]|[té,]".
    for (const auto& atom : HintTextLayout::Build(GetParam().Text, &hints)) {
        pieces += (atom.BreakBefore ? "|" : "") + ("[" + atom.Token + "]");
        if (atom.HasHint()) pieces += "(" + *atom.HintText + ")";
    }
    EXPECT_EQ(pieces, GetParam().Pieces);
}

// A phrase is spread over several pieces that each carry its hint, the blank between them
// included, while the full stop behind it stays plain. Stray closing tags, "<>" and "<br/>" vanish
// without cutting the word, so "a</b><><br/>b" gives "[ab]", but an unfinished "<i" remains as
// text. An empty token marks nothing.
INSTANTIATE_TEST_SUITE_P(
    , HintTextLayoutTest,
    testing::Values(HintCase{"WrapsAtBlanks", "Hello, world!", {}, "[Hello,][ ]|[world!]"},
                    HintCase{"LeadingBlank", " Hola", {}, "[ ]|[Hola]"},
                    HintCase{"APhraseMayWrapBetweenItsWords",
                             "Un té, por favor.",
                             {{"por favor", 1, "please", ""}},
                             "[Un][ ]|[té,][ ]|[por](please)[ ](please)|[favor](please)[.]"},
                    HintCase{"WithoutBlanks",
                             "「茶」を飲む。",
                             {{"茶", 1, "tea", ""}, {"飲む", 1, "drink", ""}},
                             "[「][茶](tea)[」を]|[飲む](drink)[。]"},
                    HintCase{"TagsGoRoundEachPiece", "<b>Hola</b> amigo", {}, "[<b>Hola</b>][ ]|[amigo]"},
                    HintCase{"TagsSplitWordsWithoutABreak",
                             "a<color=#f00>b c",
                             {},
                             "[a][<color=#f00>b</color>][<color=#f00> </color>]|[<color=#f00>c</color>]"},
                    HintCase{"StrayTagsGo", "a</b><><br/>b <i c", {}, "[ab][ ]|[<i][ ]|[c]"},
                    HintCase{
                        "ApostrophesAreAlike", "l’eau d'ici", {{"l'eau", 0, "the water", ""}}, "[l’eau](the water)[ ]|[d'ici]"},
                    HintCase{"TheSecondOccurrence", "no, no", {{"no", 2, "not", ""}, {"", 1, "?", ""}}, "[no,][ ]|[no](not)"},
                    HintCase{"NothingButTags", "<b></b>", {}, ""}),
    [](const auto& info) { return info.param.Name; });

TEST(HintTextLayoutErrorTest, AMissingTokenIsReportedAndTheLineStaysPlain) {
    // Has to exist before Build runs, so that it catches the error.
    KeptLog log;
    const HintPayload hints{"", {{"no", 3, "not", ""}}};
    // The line holds "no" twice and the token asks for a third, so even the last piece stays
    // without a hint.
    EXPECT_FALSE(HintTextLayout::Build("no, no", &hints).back().HasHint());
    EXPECT_THAT(log.TakeErrors(), ElementsAre("Hint token \"no\" (occurrence 3) is not in the line"));
}

TEST(HintTextLayoutLimits, AtMost32TagsAreOpen) {
    std::string text;
    // A hundred tags are opened and none is closed. Each piece closes the tags round it, so the
    // slashes in the last piece count the tags that were kept open.
    for (int i = 0; i < 100; ++i) text += "<b>a ";
    EXPECT_EQ(std::ranges::count(HintTextLayout::Build(text).back().Token, '/'), 32);
}

TEST(TextCharactersTest, PlacesFromOutsideCountUtf16Units) {
    const std::string text = "é👩x";
    // é is one unit and two bytes, the emoji two units and four bytes. Unit 3 is therefore byte 2
    // + 4 = 6, where x begins. Unit 9 lies past the end and gives the text's length, 7.
    for (const auto& [unit, byte] : {std::pair(0, 0), {1, 2}, {3, 6}, {4, 7}, {9, 7}})
        EXPECT_EQ(ByteAtUtf16Unit(text, unit), byte) << unit;
}

class HintTest : public InterfaceFixture {
protected:
    // Show can be called here because the members below have their initializers run before the
    // constructor's body.
    HintTest() { Show("Mucho café.", {"", {{"café", 1, "coffee", ""}}}); }

    // Replaces the whole line, so a word fetched before this call no longer belongs to it. The run
    // at the end lays out the new pieces, without which their bounds could not be measured or
    // tapped.
    void Show(const std::string& text, const HintPayload& hints) {
        _line->Clear();
        const auto atoms = HintTextLayout::Build(text, &hints);
        for (const auto& cluster : HintTextDisplayHelper::ClusterHintedText(
                 atoms, _root,
                 [this](const Rect& word, const std::string& hint) { _popup->Show(word.Centre().x, word.Max().y, hint); }))
            _line->Add(cluster);
        Run(0.1);
    }
    // The second cluster, which is "café." in the fixture's own line. Its first text is the hinted
    // word, without the full stop.
    std::shared_ptr<HintableText> Word() { return _line->ChildAt(1)->Find<HintableText>(); }

    // Must stay above the two members below, which are looked up in it and initialized in this
    // order.
    Element& _root = Open("<Element><Element name='line'/><HintPopup name='hint-popup'/></Element>").Root();
    std::shared_ptr<Element> _line = MandatoryQ(_root, "line");
    std::shared_ptr<HintPopup> _popup = MandatoryQ<HintPopup>(_root, "hint-popup");
};

TEST_F(HintTest, ATapShowsTheHintAndTellsThePanel) {
    std::vector<std::string> phrases;
    auto& top = All.Screen().Top();
    // Listens at the very top of the screen, so the event has to travel all the way up from the
    // word.
    top.On<HintTappedEvent>(top, [&](HintTappedEvent& event) { phrases.push_back(event.Phrase); });
    // The first cluster has no hint, so this tap must neither open the popup nor add a phrase.
    Tap(_line->ChildAt(0)->WorldBounds().Centre());
    EXPECT_FALSE(_popup->IsShowing());
    Tap(Word()->WorldBounds().Centre());
    Run(0.1);
    EXPECT_TRUE(_popup->IsShowing());
    EXPECT_THAT(phrases, ElementsAre("café"));
    EXPECT_GE(_popup->WorldBounds().X, 16) << "pushed away from the screen's edge";
    EXPECT_TRUE(Word()->HasClass("hintable-text--hint-ready"));
}

TEST_F(HintTest, WhereAPhraseGoesOnInTheNextLineTheBlankIsNotUnderlined) {
    _line->Set<&Style::Direction>(FlexDirection::Row);
    _line->Set<&Style::Wrap>(FlexWrap::Wrap);
    // At 300 both words fit in one line and the blank between them is underlined. At 90 the second
    // word wraps, and the blank left at the line's end must have an underline of no width.
    for (const float width : {300.f, 90.f}) {
        _line->Set<&Style::Width>(width);
        Show("Muchas gracias.", {"", {{"Muchas gracias", 1, "thank you", ""}}});
        // The first cluster holds "Muchas" and the blank after it.
        const auto blank = _line->ChildAt(0)->ChildAt(1);
        EXPECT_EQ(blank->FindByClass("hintable-text__underline")->Bounds().Width > 0, width > 200);
    }
}

TEST_F(HintTest, TheCaretPointsAtTheWordButStaysOnTheCard) {
    const auto caret = _popup->FindByClass("pointing-card__point-container");
    // Returns how far the caret is shifted from the middle of the card, in pixels.
    const auto caretFor = [&](float x) {
        _popup->Show(x, 300, "a long hint that fills the card");
        Run(0.1);
        return caret->Resolved().Translate.X.Pixels;
    };
    EXPECT_NEAR(caretFor(200), 0, 0.5);
    const float half = _popup->Bounds().Width / 2;
    // The card is held at 384, so its middle is at 384 - half. Pointing at 390 would need a shift
    // of half + 6, which lies outside the card, so the caret stops 24 short of its edge.
    EXPECT_NEAR(caretFor(390), half - 24, 0.5);
    EXPECT_NEAR(_popup->WorldBounds().Max().x, 384, 0.5);
    EXPECT_EQ(_popup->WorldBounds().Y, 300);
}

}  // namespace
