/*
 * Checks where the layout puts boxes and texts. The first half is a table: each case becomes a
 * style sheet and a small tree, and the children's bounds are compared with exact numbers. The
 * second half deals with texts, whose sizes depend on the font, so expected values come from
 * measuring with the same text engine that the panel uses. Nothing has a place until Step has run,
 * so tests build or change the tree, step, and then look at bounds.
 */
#include "Engine/Elements/PanelFixture.h"

#include <random>

namespace {

// One container with its children and the places they must get. The numbers count from the
// container's outer edge: a border of 2, a padding of 10 and a margin of 3 put a child at 15.
struct LayoutCase {
    const char* Name;
    const char* Box;                    // of the container, 200 wide and 100 high
    std::vector<const char*> Children;  // their declarations
    // One for each child, in the order of the children, even where a reversed direction shows them
    // the other way round. Children beyond the end of this list would go unchecked.
    std::vector<Rect> Places;
};

class FlexLayoutTest : public PanelTest, public testing::WithParamInterface<LayoutCase> {};

TEST_P(FlexLayoutTest, PlacesChildren) {
    // The case's own declarations come after the size and may leave out the last semicolon, which
    // is added here.
    std::string sheet = ".box { width: 200px; height: 100px; " + std::string(GetParam().Box) + "; }";
    const auto box = Add("box");
    for (std::size_t i = 0; i < GetParam().Children.size(); ++i) {
        // A class of its own for each child keeps the declarations of one from reaching another.
        const auto name = "child" + std::to_string(i);
        sheet += "." + name + " { " + GetParam().Children[i] + " }";
        Add(name, box.get());
    }
    Sheet(sheet);
    Step();
    for (std::size_t i = 0; i < GetParam().Places.size(); ++i)
        EXPECT_EQ(box->ChildAt(i)->Bounds(), GetParam().Places[i]) << "child " << i;
}

// The function at the end names each test after its case, so names must be unique and made of
// letters and digits. Some of the sums: in ShrinksBySize the children want 440 of 200, and the 240
// too many are shared 300 to 100, which leaves 300 - 180 = 120 and 100 - 60 = 40. In
// GapsPartItemsAndLines 90 + 10 + 90 leaves 10 for the growing child; the third would need 15 more
// and starts a line at 10 + 5 = 15. Absolute children measure percentages inside the border: 10%
// of 190 is 19, plus the border 5 makes 24.
INSTANTIATE_TEST_SUITE_P(
    , FlexLayoutTest,
    testing::Values(
        LayoutCase{"GrowsByShares",
                   "flex-direction: row",
                   {"flex-grow: 1", "flex-grow: 3", "width: 40px"},
                   {{0, 0, 40, 100}, {40, 0, 120, 100}, {160, 0, 40, 100}}},
        LayoutCase{"LimitsLeaveTheRestToTheOthers",
                   "flex-direction: row",
                   {"flex-grow: 1; max-width: 30px", "flex-grow: 1"},
                   {{0, 0, 30, 100}, {30, 0, 170, 100}}},
        LayoutCase{"ShrinksBySize",
                   "flex-direction: row",
                   {"width: 300px", "width: 100px", "width: 40px; flex-shrink: 0"},
                   {{0, 0, 120, 100}, {120, 0, 40, 100}, {160, 0, 40, 100}}},
        LayoutCase{"WrapsAndCentresLines",
                   "flex-direction: row; flex-wrap: wrap; justify-content: center",
                   {"width: 120px; height: 20px", "width: 60px; height: 30px", "width: 80px; height: 10px"},
                   {{10, 0, 120, 20}, {130, 0, 60, 30}, {60, 30, 80, 10}}},
        LayoutCase{"PaddingBorderMarginAndPercent",
                   "padding: 10px; border-width: 2px",
                   {"width: 50%; height: 20px; margin: 3px", "height: 25%"},
                   {{15, 15, 88, 20}, {12, 38, 176, 19}}},
        LayoutCase{"Aligns",
                   "align-items: center; justify-content: space-between",
                   {"width: 50px; height: 10px", "width: 50px; height: 10px; align-self: flex-end", "height: 10px; width: 10px"},
                   {{75, 0, 50, 10}, {150, 45, 50, 10}, {95, 90, 10, 10}}},
        LayoutCase{"AbsoluteChildrenTakeNoRoom",
                   "border-width: 5px",
                   {"position: absolute; right: 10px; bottom: 0; width: 20px; height: 20px", "height: 10px",
                    "position: absolute; left: 10%; right: 0; top: 0; bottom: 50%"},
                   {{165, 75, 20, 20}, {5, 5, 190, 10}, {24, 5, 171, 45}}},
        LayoutCase{"AutoMarginsPush",
                   "flex-direction: row",
                   {"width: 20px; height: 10px", "width: 20px; height: 10px; margin-left: auto; margin-top: auto"},
                   {{0, 0, 20, 10}, {180, 90, 20, 10}}},
        LayoutCase{"AutoMarginsPushInAColumn",
                   "padding: 0",
                   {"min-width: 20px; height: 10px; margin-left: auto", "min-width: 20px; height: 10px; margin: 0 auto"},
                   {{180, 0, 20, 10}, {90, 10, 20, 10}}},
        LayoutCase{"AbsoluteChildrenWithoutOffsetsLieInsideThePadding",
                   "padding: 10px 20px 30px 40px; flex-direction: column-reverse",
                   {"position: absolute; width: 10px; height: 10px"},
                   {{40, 60, 10, 10}}},
        LayoutCase{"RelativeOffsetsMoveOnlyTheElement",
                   "padding: 0",
                   {"height: 10px; left: 5px; bottom: 10%", "height: 10px"},
                   {{5, -10, 200, 10}, {0, 10, 200, 10}}},
        LayoutCase{"ReversingKeepsTheSidesOfPaddingAndMargins",
                   "flex-direction: row-reverse; padding: 0 10px 0 50px",
                   {"width: 20px; margin: 0 1px 0 7px", "width: 30px"},
                   {{169, 0, 20, 100}, {132, 0, 30, 100}}},
        LayoutCase{"VerticalPaddingCountsFromTheWidth",
                   "padding: 0",
                   {"height: 0; padding-top: 10%", "padding-top: 10%"},
                   {{0, 0, 200, 20}, {0, 20, 200, 20}}},
        LayoutCase{"GapsPartItemsAndLines",
                   "flex-direction: row; flex-wrap: wrap; gap: 5px 10px",
                   {"width: 90px; height: 10px", "width: 90px; height: 10px; flex-grow: 1", "width: 5px; height: 10px"},
                   {{0, 0, 90, 10}, {100, 0, 100, 10}, {0, 15, 5, 10}}},
        LayoutCase{"LengthsAddUp", "padding: 0", {"width: calc(50% - 8px + 1px); height: 10px"}, {{0, 0, 93, 10}}},
        LayoutCase{"ReversedRow",
                   "flex-direction: row-reverse",
                   {"width: 20px", "width: 30px"},
                   {{180, 0, 20, 100}, {150, 0, 30, 100}}}),
    [](const auto& info) { return info.param.Name; });

class TextLayoutTest : public PanelTest {};

// A cluster is a row inside a wrapping row, so a word, its comma and its blank must move to the
// next line together.
TEST_F(TextLayoutTest, ClustersOfWordsWrapWhole) {
    Sheet(".line { flex-direction: row; flex-wrap: wrap; } .cluster { flex-direction: row; }");
    const auto line = Add("line");
    const auto measure = [&](const char* text) { return _text.Measure(text, {}).x; };
    for (int i = 0; i < 3; ++i) {
        const auto cluster = Add("cluster", line.get());
        cluster->AddNew<LabelElement>("Hola");
        cluster->AddNew<LabelElement>(",");
        cluster->AddNew<LabelElement>(" ");
    }
    // Room for two clusters and a half: the third has to wrap, with slack on both sides against
    // rounding.
    line->Set<&Style::Width>(2.5f * measure("Hola, "));
    Step();
    EXPECT_GT(line->ChildAt(0)->ChildAt(2)->Bounds().Width, 0) << "a lone blank has its width";
    EXPECT_EQ(line->ChildAt(1)->Bounds().Y, 0);
    EXPECT_EQ(line->ChildAt(2)->Bounds().X, 0);
    EXPECT_EQ(line->ChildAt(2)->Bounds().Y, line->ChildAt(0)->Bounds().Height);
    EXPECT_EQ(line->Bounds().Height, 2 * line->ChildAt(0)->Bounds().Height);
}

// Baselines must meet through two levels of wrapping elements, whatever the font size, the script
// or the padding around a word.
TEST_F(TextLayoutTest, WordsOfAllScriptsAndSizesStandOnOneLine) {
    Sheet(
        ".line { flex-direction: row; align-items: baseline; } .big { font-size: 40px; } .padded { padding: 7px; } "
        ".icon { width: 5px; height: 5px; }");
    const auto line = Add("line");
    // The size beside each word must match what its class gives it, because the word is laid out
    // again below to find its baseline.
    std::vector<std::pair<std::shared_ptr<LabelElement>, int>> words;
    for (const auto& [text, look, size] :
         {std::tuple("Hola", "", 16), {"日本", "", 16}, {"Hola", "big", 40}, {"👩", "padded", 16}}) {
        const auto inner = Add(look, Add("", line.get()).get());
        words.emplace_back(inner->AddNew<LabelElement>(text), size);
    }
    const auto icon = Add("icon", line.get());
    Step();
    // The icon has no text, so its lower edge stands on the common baseline.
    const float ground = icon->WorldBounds().Max().y;
    for (const auto& [word, size] : words) {
        TextStyle style;
        style.Size = float(size);
        EXPECT_NEAR(word->WorldBounds().Y + _text.Layout(word->Text(), style)->Lines()[0].Baseline, ground, 0.01f)
            << word->Text();
        // The line is at the top of the panel, so its height is also its lower edge: the row must
        // have grown to hold the 40px word and the padding.
        EXPECT_LE(word->WorldBounds().Max().y, line->Bounds().Height);
    }
}

TEST_F(TextLayoutTest, TextWrapsBesideAnIconAndMakesItsRowHigher) {
    Sheet(".row { flex-direction: row; width: 150px; } .icon { width: 50px; height: 10px; flex-shrink: 0; }");
    const auto row = Add("row");
    Add("icon", row.get());
    const auto label = row->AddNew<LabelElement>("a rather long text that needs several lines");
    Step();
    EXPECT_EQ(label->Bounds().X, 50);
    EXPECT_EQ(label->Bounds().Width, 100);
    // More than two lines high means that it wrapped at least twice in the 150 - 50 = 100 that the
    // icon leaves.
    EXPECT_GT(label->Bounds().Height, 2 * _text.Measure("a", {}).y);
    EXPECT_EQ(row->Bounds().Height, label->Bounds().Height);
}

TEST_F(TextLayoutTest, AnAbsoluteChildIsNotSqueezedByItsAnchor) {
    Sheet(".anchor { height: 0 } .marker { position: absolute; flex-direction: row } .icon { width: 30px; height: 30px }");
    const auto anchor = Add("anchor"), marker = Add("marker", anchor.get()), icon = Add("icon", marker.get());
    const auto label = marker->AddNew<LabelElement>("la fuente");
    // An anchor without width doesn't make the text wrap, one of 10 breaks it down to its longest
    // word, and one of 300 has room for all of it.
    for (const auto& [width, longestLine] : {std::pair(0.0f, "la fuente"), {10.0f, "fuente"}, {300.0f, "la fuente"}}) {
        anchor->Set<&Style::Width>(width);
        icon->Set<&Style::Shrink>(width == 10 ? 0 : 1);  // beside a text that wraps, it would give way as in any row
        Step();
        EXPECT_NEAR(icon->Bounds().Width, 30, 0.1f) << width;
        EXPECT_NEAR(label->Bounds().Width, _text.Measure(longestLine, {}).x, 0.1f) << width;
    }
}

// The label has to give way, not the button, whose padding is only at the sides and whose height
// is therefore that of its one line.
TEST_F(TextLayoutTest, AButtonBesideALongLabelKeepsItsWordWhole) {
    Sheet(".row { flex-direction: row; align-items: center; width: 200px } Button { padding: 0 10px }");
    const auto row = Add("row");
    const auto label = row->AddNew<LabelElement>();
    const auto button = row->AddNew<ButtonElement>("Comprar");
    // The second text has no blank to wrap at, so its longest word alone may ask for more than the
    // row has.
    for (const auto& text : {std::string("a rather long text that needs several lines"), std::string(40, 'm')}) {
        label->SetText(text);
        Step();
        EXPECT_EQ(button->Bounds().Height, _text.Measure("Comprar", {}).y) << text;
        EXPECT_NEAR(button->Bounds().Max().x, 200, 0.1f) << text;
    }
}

// Laying out a text is counted by the engine. Sizing a label in the layout pass and asking for its
// caret later must both use the same result.
TEST_F(TextLayoutTest, MeasuringAndPlacingATextShareOneLayout) {
    Sheet(".card { padding: 10px; text-align: center } .row { flex-direction: row }");
    const auto card = Add("card");
    const std::vector labels{
        card->AddNew<LabelElement>("Hola"), Add("row", card.get())->AddNew<LabelElement>("Adiós"),
        card->AddNew<LabelElement>("A text that is much too long for one line of this narrow panel, and wraps")};
    Step();
    for (const auto& label : labels) label->CaretAt(0);
    // Read before this test measures anything itself, so that the count holds what the panel and
    // the carets asked for.
    EXPECT_EQ(_text.LayoutsMade(), labels.size());

    // Less the padding of 10 on either side, 200 are left for the labels, with the middle at 100.
    card->Set<&Style::Width>(220);
    Step();
    EXPECT_NEAR(labels[0]->CaretAt(0).x, 100 - _text.Measure("Hola", {}).x / 2, 0.1f) << "centred in the new width";
    EXPECT_EQ(labels[2]->Bounds().Height, _text.Measure(labels[2]->Text(), {}, 200).y);
}

TEST_F(TextLayoutTest, OnlyWhatIsShownHasASize) {
    Sheet(".box { width: 50px; height: 50px; }");
    const auto outer = Add("box"), inner = Add("box", outer.get());
    EXPECT_EQ(inner->WorldBounds(), Rect()) << "not laid out yet";
    Step();
    EXPECT_EQ(inner->WorldBounds(), (Rect{0, 0, 50, 50}));
    outer->SetDisplayed(false);
    Step();
    // Hiding the outer box takes the place away from what is inside it too, although the inner one
    // is not hidden itself.
    EXPECT_EQ(inner->Bounds(), Rect());
    EXPECT_EQ(inner->Resolved().Width, StyleLength(50)) << "styles resolve all the same";
    // Changed while hidden: the new width must not be lost when the box is shown again.
    inner->Set<&Style::Width>(20);
    outer->SetDisplayed(true);
    Step();
    EXPECT_EQ(inner->Bounds().Width, 20);
}

// Whatever was remembered from earlier passes must lead to the same places as laying out everything anew.
TEST_F(TextLayoutTest, ChangesLeadToTheSamePlacesAsAFreshStart) {
    Sheet(R"(
        .row { flex-direction: row; } .wrap { flex-wrap: wrap; } .centre { align-items: center; justify-content: center; }
        .grow { flex-grow: 1; } .half { width: 50%; } .small { max-width: 60px; } .wide { min-width: 90px; } .padded { padding: 5%; }
        .floating { position: absolute; right: 10px; top: 10%; } .gone { display: none; } .tall { height: 40px; } .end { align-self: flex-end; }
    )");
    const std::vector<std::string> classes{"row",  "wrap",   "centre",   "grow", "half", "small",
                                           "wide", "padded", "floating", "gone", "tall", "end"};
    // A fixed seed gives the same trees and changes in each run. The remainder is used instead of
    // a standard distribution, whose results may differ between libraries.
    std::mt19937 random(7);
    const auto pick = [&](std::size_t count) { return std::size_t(random() % count); };
    const auto root = Add("root");
    std::vector<std::shared_ptr<Element>> all{root};
    for (int i = 0; i < 60; ++i) {
        // Any earlier element can be the parent, labels included, so the tree gets both deep and
        // broad.
        const auto parent = all[pick(all.size())];
        all.push_back(i % 3 == 0 ? std::static_pointer_cast<Element>(parent->AddNew<LabelElement>("some words"))
                                 : parent->AddNew());
    }

    for (int round = 0; round < 60; ++round) {
        for (int change = 0; change < 3; ++change) {
            // Index 0 is the root, which is left out because it is the one taken off and put back
            // below.
            const auto element = all[1 + pick(all.size() - 1)];
            const auto& name = classes[pick(classes.size())];
            // Toggles, so that classes also go away again and rounds don't just pile them up.
            element->EnableClass(name, !element->HasClass(name));
            if (const auto label = std::dynamic_pointer_cast<LabelElement>(element))
                label->SetText(std::string(pick(20), 'm') + " a b");
        }
        Step();
        std::vector<Rect> places;
        for (const auto& element : all) places.push_back(element->WorldBounds());
        // Leaving the panel and coming back makes the whole tree new to it. The places were copied
        // before, since the next Step writes them again.
        root->RemoveFromParent();
        _panel.Top().Add(root);
        Step();
        for (std::size_t i = 0; i < all.size(); ++i)
            ASSERT_EQ(all[i]->WorldBounds(), places[i]) << "element " << i << ", round " << round;
    }
}

}  // namespace
