// Pictures to look at, in build/pictures.
#include "Content/NarrelPayload.h"
#include "Display/Camera.h"
#include "Elements/WorldDocument.h"
#include "KivoWorld/UI/InterfaceFixture.h"
#include "UI/Components/AnimatedTitle.h"
#include "UI/Components/PaginationControls.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "UI/VisualElementExtensions.h"

#include <filesystem>

namespace {

class GalleryTest : public InterfaceFixture {
protected:
    // Writes below the working directory and replaces an earlier picture of the same name. Nothing
    // compares the pictures, so what a test must guarantee needs an expectation of its own.
    void Save(const std::string& name) {
        const std::filesystem::path folder = "build/pictures";
        std::filesystem::create_directories(folder);
        Screen.SavePicture(folder / (name + ".png"));
    }
    // Of every fourth pixel in an area that counts from the screen's top left.
    int CountWhite(const Rect& area) {
        // Only fully opaque, pure white counts, so the softened edges of letters are left out. An
        // area of 10 by 10 gives at most 25, and one of 1 by 1 looks at a single pixel and gives 0
        // or 1.
        const auto picture = Screen.TakePicture();
        int count = 0;
        for (int y = int(area.Y); y < int(area.Y + area.Height); y += 2)
            for (int x = int(area.X); x < int(area.X + area.Width); x += 2) count += picture.At(x, y) == 0xffffffff;
        return count;
    }
};

// One of each control on a single page. The names "pages" and "pressed" are the handles by which
// the test finds the elements it changes.
constexpr auto Controls = R"(
<Element class="gallery">
    <MenuTopBar back-button-style="exit"/>
    <Label class="text-h1" text="Café del Puerto"/>
    <Label class="text-paragraph" text="¿Qué quieres tomar hoy? Elige con calma."/>
    <Label class="text-caption1" text="TODAY'S WORDS"/>
    <PaginationControls name="pages"/>
    <ProgressBar value="60"/>
    <Element class="row">
        <Button class="button-outline" text="Un café"/>
        <Button class="button-outline" name="pressed" text="Un té"/>
        <Button class="button-outline" enabled="false" text="Agua"/>
    </Element>
    <ScrollView class="card-body list">
        <Label class="text-h3" text="Pan con tomate"/>
        <Label class="text-h3" text="Tortilla de patatas"/>
        <Label class="text-h3" text="Churros con chocolate"/>
        <Label class="text-h3" text="Zumo de naranja"/>
    </ScrollView>
    <Element class="row">
        <PointingCard><Label class="text-h3" text="¡Hola!"/></PointingCard>
        <PointingCard class="pointing-card--north"><Label class="text-h3" text="Norte"/></PointingCard>
        <PointingCard class="pointing-card--west"><Label class="text-h3" text="Oeste"/></PointingCard>
        <PointingCard class="pointing-card--east"><Label class="text-h3" text="Este"/></PointingCard>
    </Element>
    <JuicyButton text="Continue"/>
</Element>)";

// The stage's gradient contains no pure white, which lets the title test take each white pixel for
// part of a letter.
constexpr auto GallerySheet = R"(
    .gallery { background-color: var(--surface-sunken); padding: 12px 20px; justify-content: space-between; }
    .row { flex-direction: row; justify-content: space-between; padding: 8px 0px; }
    .list { height: 120px; padding: 12px 16px; }
    .line { flex-direction: row; flex-wrap: wrap; align-items: baseline; margin: 24px; padding: 16px; }
    .flashcard { align-items: center; justify-content: center; }
    .stage { background-gradient: linear-gradient(160deg, #5b54f0, #ff8a4c); justify-content: center; }
)";

TEST_F(GalleryTest, AllControlsInBothThemes) {
    All.AddSheet(StyleSheet::Parse(GallerySheet, "Gallery.css"));
    auto& root = Open(Controls).Root();
    MandatoryQ<PaginationControls>(root, "pages")->SetPageTitle("El menú");
    // Bounds are known only after a layout, so a step has to come before the button's centre is
    // read.
    App.Step();
    const Rect button = MandatoryQ(root, "pressed")->WorldBounds();
    // The pointer is not lifted again, so the button is held down in both pictures.
    All.Screen().Pointers().Down(0, button.Centre());
    Run(0.5);
    Save("controls-light");
    // Guards the drawing cost of the whole page: controls that stop sharing batches push the count
    // over 20.
    EXPECT_LE(Screen.LastFrame().Batches, 20);
    All.SetDark(true);
    Run(0.1);
    Save("controls-dark");
}

TEST_F(GalleryTest, ATitleFliesIn) {
    All.AddSheet(StyleSheet::Parse(GallerySheet, "Gallery.css"));
    auto& root = Open("<Element class='stage'><AnimatedTitle name='title'/></Element>").Root();
    const auto title = MandatoryQ<AnimatedTitle>(root, "title");
    title->SetText("¡Muy bien hecho!");
    App.Step();
    const auto whiteLetters = [&] { return CountWhite({0, 0, Screen.Size().x, Screen.Size().y}); };
    // Until its phase is set to Entering, the title must not show a single letter.
    EXPECT_EQ(whiteLetters(), 0);
    title->SetPhase(AnimatedTitle::Phase::Entering);
    // Stops in the middle of the entrance, when some letters are there and others are still to
    // come.
    Run(0.28);
    Save("title-flying");
    const int flying = whiteLetters();
    EXPECT_GT(flying, 0);
    Run(1);
    Save("title-entered");
    // The finished title must have over a quarter more white than the one in flight: with 400
    // samples in flight, more than 500.
    EXPECT_GT(whiteLetters(), flying * 5 / 4) << "the letters come one after the other";
}

TEST_F(GalleryTest, AHintAtTheScreensEdge) {
    All.AddSheet(StyleSheet::Parse(GallerySheet, "Gallery.css"));
    auto& root =
        Open("<Element class='gallery'><Element name='line' class='line card-body'/><HintPopup name='hint-popup'/></Element>")
            .Root();
    HintPayload hints;
    // The second hint is long on purpose, as a wide card is the one that has to be kept from
    // running over the edge.
    hints.Tokens = {{"Buenos días", 1, "Good morning", ""},
                    {"panadería", 1, "bakery: where the town buys its bread before eight", ""},
                    {"pan recién hecho", 1, "freshly baked bread", ""}};
    const auto atoms = HintTextLayout::Build(
        "¡Buenos días! ¿Vienes a la panadería? Hoy tenemos <b>pan recién hecho</b>, croissants y, por supuesto, mucho café.",
        &hints);
    const auto popup = MandatoryQ<HintPopup>(root, "hint-popup");
    const auto line = MandatoryQ(root, "line");
    for (const auto& cluster :
         HintTextDisplayHelper::ClusterHintedText(atoms, root, [&](const Rect& word, const std::string& hint) {
             // The hint hangs from the middle of the word's lower edge.
             popup->Show(word.X + word.Width / 2, word.Y + word.Height, hint);
         }))
        line->Add(cluster);
    Run(0.1);
    std::shared_ptr<Element> word;
    // Looks for the hinted word that reaches furthest right, where the card has the least room.
    // The check for null comes first because no word has been picked at the start.
    for (const auto& cluster : line->InnerChildren())
        if (cluster->Find<HintableText>()->HasHint() && (!word || cluster->WorldBounds().Max().x > word->WorldBounds().Max().x))
            word = cluster->Find<HintableText>();
    Tap(word->WorldBounds().Centre());
    Run(0.3);
    Save("hint-at-the-edge");
    EXPECT_TRUE(popup->IsShowing());
    // The card's right edge has to stop at 384, with half a pixel allowed for rounding.
    EXPECT_LE(popup->WorldBounds().Max().x, 384.5f);
}

TEST_F(GalleryTest, JapaneseWrapsAndItsUnderlinesStayApart) {
    All.AddSheet(StyleSheet::Parse(GallerySheet, "Gallery.css"));
    auto& root = Open("<Element class='gallery'><Element name='line' class='line card-body'/></Element>").Root();
    const HintPayload hints{"", {{"毎朝", 1, "every morning", ""}, {"公園", 1, "park", ""}}};
    // The sentence has no blanks, so the places to wrap must come from the script itself. The two
    // hinted words stand directly next to each other.
    const auto atoms =
        HintTextLayout::Build("毎朝公園のとなりの小さなパン屋さんで焼きたてのパンを買ってから仕事に行きます。", &hints);
    const auto line = MandatoryQ(root, "line");
    // Nothing is tapped here, so the callback has nothing to do.
    for (const auto& cluster : HintTextDisplayHelper::ClusterHintedText(atoms, root, [](const Rect&, const std::string&) {}))
        line->Add(cluster);
    Run(0.1);
    Save("japanese");
    const auto underline = [&](std::size_t word) {
        return line->ChildAt(word)->FindByClass("hintable-text__underline")->WorldBounds();
    };
    // Without a gap of more than two pixels, the two underlines would look like one long word.
    EXPECT_GT(underline(1).X, underline(0).Max().x + 2);
    // The gap must not shorten the far end: the second underline still reaches the right edge of
    // its cluster.
    EXPECT_NEAR(underline(1).Max().x, line->ChildAt(1)->WorldBounds().Max().x, 0.1f);
    // The plain text after the hinted words has to stay within the line's width too.
    EXPECT_LE(line->ChildAt(2)->Find<HintableText>()->WorldBounds().Max().x, line->WorldBounds().Max().x);
}

TEST_F(GalleryTest, ACardStandsInTheWorld) {
    All.AddSheet(StyleSheet::Parse(GallerySheet, "Gallery.css"));
    auto& scenes = App.Get<Scenes>();
    auto& camera = scenes.Create("Camera").Add<Camera>();
    camera.SetBackground({0.55f, 0.78f, 0.95f, 1});
    camera.GetTransform().SetPosition({0, 0, -4});
    int order = 0;
    // Two cards, turned towards each other by 25 degrees. Half of x serves as the height, so they
    // stand at -0.25 and 0.25.
    for (const auto& [x, turn] : {std::pair(-0.5f, 25.0f), {0.5f, -25.0f}}) {
        auto& object = scenes.Create("Card");
        // The object stays inactive until template, size and order are set, so the document first
        // becomes active with all of them in place.
        object.SetActive(false);
        object.GetTransform().SetLocalPose({x, x / 2, 0}, Euler({0, turn, 0}), Vector3(1));
        auto& card = object.Add<WorldDocument>();
        card.SetTemplate(ElementTemplate::Parse(
            "<Element class='card-body flashcard'><Label class='text-h2' text='la llave'/></Element>", "Card.xml"));
        card.SetSize({144, 90});
        // The first card gets 1 and the second 2, which fixes their drawing order.
        card.SetSortingOrder(++order);
        object.SetActive(true);
    }
    Run(0.1);
    Save("cards-in-the-world");
    // Both points lie under the centre of the first card, which is at y -0.25: the first still on
    // its white face, the second past its lower edge, where the sky shows.
    const Vector2 onCard = camera.WorldToScreen({-0.5f, -0.55f, 0}), below = camera.WorldToScreen({-0.5f, -1, 0});
    // WorldToScreen counts y from the bottom and CountWhite from the top, hence the flip.
    EXPECT_EQ(CountWhite({onCard.x, Screen.Size().y - onCard.y, 1, 1}), 1);
    EXPECT_EQ(CountWhite({below.x, Screen.Size().y - below.y, 1, 1}), 0);
    // A card in the world must not swallow taps as the screen's interface does, even right on its
    // face.
    EXPECT_FALSE(Events.IsOverInterface(onCard));
}

}  // namespace
