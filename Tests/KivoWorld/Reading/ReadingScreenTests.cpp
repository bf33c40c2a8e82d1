/*
 * Drives the reading screen through its request queue and compares what the sheet shows and which
 * classes its paper has. A request's key finds the script node with that reading, whose tags sort
 * the lines into title, body and signature. Conversation signals tell the tests when a sheet has
 * opened and closed.
 */
#include "KivoWorld/Reading/PageScreenFixture.h"
#include "Reading/ReadingScreenPresenter.h"
#include "Reading/ReadingScreenRequest.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

// Carta carries three tags and becomes the title, while Resumen with #reading_blurb alone isn't
// shown. In the last node Nunca comes after the options, where reading stops.
constexpr std::string_view ReadingScript = R"(
[whole]
reading: menu
tags: entry_point

Resumen #reading_blurb
Sopa
Carta #reading_blurb #reading_signature #reading_title
Flan
Lía #reading_signature

[signed]
reading: Letter
tags: entry_point

Lía #reading_signature

[faulty]
reading: diary
tags: entry_point

Lunes #reading_title
Martes #reading_title
Llueve
> Sí
Nunca
)";

struct ReadingScreenTest : PageScreenFixture {
    ReadingScreenTest() { AddScript("readings", ReadingScript); }

    void Request(const std::string& key) { Get<IReadingScreenRequestQueue>().Request({key}); }
    // Gives the sheet half a second to open. Request alone leaves the key in the queue without
    // letting time pass.
    void Read(const std::string& key) {
        Request(key);
        Run(0.5);
    }
    // Empty parts keep their bars: "||Lía" is a sheet with nothing but a signature.
    std::string Shown() { return TextOf("reading-title") + "|" + TextOf("reading-body") + "|" + TextOf("reading-signature"); }
    std::vector<std::string> PaperClasses() { return FindElement("reading-paper")->Classes(); }
    bool IsOpen() { return FindElement("reading-backdrop")->IsShown(); }
};

TEST_F(ReadingScreenTest, TagsSortTheLinesAndTheKeyChoosesThePaper) {
    Read("menu");
    EXPECT_EQ(Shown(), "Carta|Sopa/Flan/|Lía");
    EXPECT_THAT(PaperClasses(), UnorderedElementsAre("reading-paper", "reading-paper--menu"));

    // A letter is written on the paper of a note, and the parts it lacks add classes of their own.
    Read("Letter");
    EXPECT_EQ(Shown(), "||Lía");
    EXPECT_THAT(PaperClasses(), UnorderedElementsAre("reading-paper", "reading-paper--note", "reading-paper--untitled",
                                                     "reading-paper--signature-only"));

    // No node has this reading. A message fills the body, and the paper still follows the key.
    Read("recipe");
    EXPECT_EQ(Shown(), "|There is nothing to read here today./|");
    EXPECT_THAT(PaperClasses(), UnorderedElementsAre("reading-paper", "reading-paper--recipe", "reading-paper--untitled"));

    // The override changes the paper alone; the text is still found by the requested key.
    Get<IReadingScreenPresenter>().ReadingTypeOverride = "poster";
    Read("menu");
    EXPECT_EQ(Shown(), "Carta|Sopa/Flan/|Lía");
    EXPECT_THAT(PaperClasses(), UnorderedElementsAre("reading-paper", "reading-paper--poster"));
}

TEST_F(ReadingScreenTest, AFaultyNodeIsReportedAndShownAsFarAsItGoes) {
    Read("diary");
    EXPECT_EQ(Shown(), "Martes|Llueve/|");
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre(HasSubstr("Reading node 'faulty' has more than one #reading_title line; the last one wins"),
                            HasSubstr("Reading node 'faulty' reached an options block")));
}

TEST_F(ReadingScreenTest, EveryWayOutClosesTheSheetAndSaysSoOnce) {
    const std::function<void()> waysOut[] = {
        [&] { Tap(*FindElement("reading-done-button")->ChildAt(0)); },
        [&] { Tap(*FindElement("reading-top-bar")->ChildAt(0)); },
        [&] { Publish(DialogueCancelRequestedSignal{}); },
        [&] { AddScript("another", "[another]\n\nHola\n"); },
        [&] { GoTo(SceneId::Cafe); },
    };
    for (const auto& leave : waysOut) {
        // The list is cleared for each way out, so one start and one cancel must come from this
        // pass.
        Announced.clear();
        Read("menu");
        ASSERT_TRUE(IsOpen());
        leave();
        Step(3);
        EXPECT_FALSE(IsOpen());
        EXPECT_THAT(Announced, ElementsAre("started", "canceled"));
    }
}

TEST_F(ReadingScreenTest, RequestsThatWaitAreAllShownInTurn) {
    Read("recipe");
    // Both are queued before a frame passes. The recipe gives way to the menu without a tap, but
    // the letter waits until the menu is closed.
    Request("menu");
    Read("Letter");
    EXPECT_EQ(TextOf("reading-title"), "Carta");
    Tap(*FindElement("reading-done-button")->ChildAt(0));
    Step(2);
    EXPECT_EQ(Shown(), "||Lía");
    EXPECT_THAT(Announced, ElementsAre("started", "canceled", "started", "canceled", "started"));
}

}  // namespace
