/*
 * Takes the bulletin board through its life: a request opens it, arrows turn its pages, and Done,
 * a cancelled dialogue or another request ends the visit. Tests write the notices as scripts,
 * queue a request for a board's key and let enough time pass for the slide to come to rest. They
 * then read texts, styles and the slot's position from the elements. Others stop in mid-slide on
 * purpose, to check that no state is left over.
 */
#include "Bulletin/BulletinScreenPresenter.h"
#include "Bulletin/BulletinScreenRequest.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Interaction/InteractionSignals.h"
#include "KivoWorld/Reading/PageScreenFixture.h"
#include "UI/Bulletin/BulletinNotice.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/PoiSignals.h"

#include <set>

#include <fmt/format.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct BulletinBoardTest : PageScreenFixture {
    // The notices "N0", "N1" and so on of the board "yard".
    void PinNotices(int count) {
        // The first block gives the section its visible name through the line id
        // bulletin_section_pets. It says "Pets" where the notices say "pets", and the two must
        // match. Without that line the section would have no text to show.
        std::string script = "[pet_section]\nbulletin_section: Pets\n\nMascotas #line:bulletin_section_pets\n";
        for (int i = 0; i < count; ++i)
            script += fmt::format(
                "[n{0}]\nbulletin: yard\nbulletin_section: pets\ntags: entry_point\n\nTexto\nN{0} #bulletin_title\n", i);
        AddScript("notices", script);
    }
    // Only queues the request, so a test can step in while the board is still opening. Open also
    // waits until it is at rest.
    void Request(const std::string& key = "yard") { Get<IBulletinScreenRequestQueue>().Request({key}); }
    void Open(const std::string& key = "yard") {
        Request(key);
        Run(0.6);
    }
    void PressArrow(const std::string& side) {
        Tap(*FindElement("bulletin-pagination-controls")->FindByClass("pagination-controls__button-" + side));
    }
    void Turn(const std::string& side) {
        PressArrow(side);
        Run(0.6);
    }
    void PressDone() { Tap(*FindElement("bulletin-done-button")->ChildAt(0)); }

    BulletinNoticeStyle StyleOf(std::string_view name = "bulletin-notice") {
        // The cast isn't checked at run time, so the name must be that of a notice element: the
        // notice itself or one of its two ghosts.
        return std::static_pointer_cast<BulletinNotice>(FindElement(name))->GetStyle();
    }
    // Zero at rest, positive while the page is off to the right and negative while it is off to
    // the left.
    float SlotOffset() { return FindElement("bulletin-notice-slot")->WorldBounds().X; }
    bool BlocksTheWorld() { return FindElement("bulletin-backdrop")->IsShown(); }
};

TEST_F(BulletinBoardTest, NoticesGoRoundInFiveStylesThatStayForTheVisit) {
    PinNotices(7);
    Open();
    EXPECT_EQ(TextOf("bulletin-notice"), "N0Texto/");
    EXPECT_EQ(TextOf("bulletin-pagination-controls"), "Mascotas");
    EXPECT_FALSE(FindElement("bulletin-next-ghost")->IsShown());

    std::vector<BulletinNoticeStyle> styles;
    // The turn comes after each reading, so the seventh leads from N6 round to N0. The ghosts
    // checked below are therefore N6 before and N1 after.
    for (int i = 0; i < 7; ++i, Turn("right")) {
        EXPECT_EQ(TextOf("bulletin-title"), fmt::format("N{}", i));
        styles.push_back(StyleOf());
    }
    EXPECT_EQ(std::set(styles.begin(), styles.begin() + 5).size(), 5u);
    // There are five styles, so the sixth notice starts the round again with the style of the
    // first.
    EXPECT_EQ(styles[5], styles[0]);
    EXPECT_EQ(StyleOf("bulletin-previous-ghost"), styles[6]);
    EXPECT_EQ(StyleOf("bulletin-next-ghost"), styles[1]);
    Turn("left");
    EXPECT_EQ(TextOf("bulletin-title"), "N6");

    // Opening the board while it is open cancels the running visit and starts another, as the
    // announcements show. N0 keeps its style across the two.
    Open();
    EXPECT_EQ(StyleOf(), styles[0]);
    Get<IBulletinScreenPresenter>().ShowNextNoticeStyle();
    // The styles go round here too: after number 4 comes 0.
    EXPECT_EQ(int(StyleOf()), (int(styles[0]) + 1) % 5);
    EXPECT_THAT(Announced, ElementsAre("started", "canceled", "started"));
}

TEST_F(BulletinBoardTest, APageLeavesOnOneSideAndTheNextComesFromTheOther) {
    PinNotices(3);
    Open();
    // Left from N0 leads round to N2. The old page first moves off to the right with its text
    // unchanged. The text is swapped out of sight, and the new page then comes in from the left
    // until the offset is 0.
    PressArrow("left");
    Step(5);
    EXPECT_GT(SlotOffset(), 0);
    EXPECT_EQ(TextOf("bulletin-title"), "N0");
    RunUntil([&] { return TextOf("bulletin-title") == "N2"; });
    Step(5);
    EXPECT_LT(SlotOffset(), 0);
    Run(0.5);
    EXPECT_EQ(SlotOffset(), 0);

    // However quickly the learner turns, the slot comes to rest on the right notice.
    for (int pause = 0; pause < 16; ++pause, Step(pause)) PressArrow(pause % 4 == 3 ? "left" : "right");
    // Of the 16 presses 12 go right and 4 go left, which makes 8 to the right. From N2 that is 2 +
    // 8 = 10, and 10 mod 3 is 1, so N1 proves that no press was lost, even with pauses of one or
    // two frames.
    Run(0.6);
    EXPECT_EQ(TextOf("bulletin-title"), "N1");
    EXPECT_EQ(SlotOffset(), 0);
}

TEST_F(BulletinBoardTest, WheneverItIsClosedItLetsGoOfTheWorld) {
    PinNotices(2);
    // The counts spread the close over different moments of the opening. At 40 an arrow is pressed
    // first, so that the close falls into a page turn.
    for (const int frames : {1, 2, 3, 4, 10, 22, 23, 24, 40}) {
        Request();
        Step(frames);
        if (frames == 40) PressArrow("right");
        Publish(DialogueCancelRequestedSignal{});
        Run(0.4);
        EXPECT_FALSE(BlocksTheWorld()) << "after " << frames << " frames";
    }
    // The last close came in mid-turn, yet a new visit must start at the first notice with the
    // slot in place.
    Open();
    EXPECT_EQ(TextOf("bulletin-title"), "N0");
    EXPECT_EQ(SlotOffset(), 0);
}

TEST_F(BulletinBoardTest, AnEmptyBoardSaysSoOnAPlainNote) {
    PinNotices(2);
    Open();
    // Moves off a notice that already is a plain Note, so that the check below sees a real change.
    // One turn is enough, since neighbouring notices differ in style.
    if (StyleOf() == BulletinNoticeStyle::Note) Turn("right");
    Open("nowhere");
    EXPECT_EQ(TextOf("bulletin-notice"), "No notices today. Come back tomorrow!/");
    EXPECT_EQ(StyleOf(), BulletinNoticeStyle::Note);
    EXPECT_FALSE(FindElement("bulletin-pagination-controls")->IsShown());
    PressDone();
    Run(0.4);
    EXPECT_FALSE(BlocksTheWorld());
}

TEST_F(BulletinBoardTest, ANoticeWithoutOneNamedSectionIsReportedAndStillShown) {
    // Both nodes are in one project and name different sections, x and y, so neither can be taken
    // as the section of a. The second script has a single section, but no line that gives z a
    // text.
    AddScript("torn", "[a]\nbulletin: a\nbulletin_section: x\ntags: entry_point\n\nUno\n[a2]\nbulletin_section: y\n\nDos\n");
    AddScript("nameless", "[b]\nbulletin: b\nbulletin_section: z\ntags: entry_point\n\nTres\n");
    Open("a");
    EXPECT_EQ(TextOf("bulletin-notice"), "Uno/");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("Narrel project 'torn' declares more than one bulletin section"),
                                              HasSubstr("Bulletin node 'a' belongs to no section")));
    Open("b");
    EXPECT_THAT(Log.TakeErrors(), testing::Contains(HasSubstr("Bulletin section line 'bulletin_section_z' resolved to no text")));
}

TEST_F(BulletinBoardTest, TheMarkerOpensTheBoardLikeATapAndIsAwayWhileItIsOpen) {
    Spawn(R"({"components": [{"type": "InteractableObject"},
        {"type": "BulletinDialogueBehaviour", "bulletinKey": "yard", "indicatorTransform": ".", "interactableObject": ".",
         "interactSfx": "World/Sounds/Touch/Paper.json"}]})");
    const auto hasMarker = [&] { return Get<IPoiManager>().TryGetPoiMarkerPosition("yard").has_value(); };
    // Publishes a list with a single bulletin quest, so its state alone decides whether the board
    // has a marker.
    const auto setQuest = [&](QuestState state) {
        Publish(PostDialogueQuestListChangedSignal{{{.QuestKey = "q",
                                                     .State = state,
                                                     .DescriptionLineId = "continue_button",
                                                     .QuestGiver = NpcKey::Mirra,
                                                     .QuestType = QuestType::Bulletin}}});
    };
    const auto& requests = Collect<ExternalInteractionRequestedSignal>();
    EXPECT_FALSE(hasMarker());
    setQuest(QuestState::Accepted);
    EXPECT_TRUE(hasMarker());

    Publish(PoiTappedSignal{"yard"});
    Run(0.6);
    EXPECT_EQ(requests.size(), 1u);
    // The list is published again while the board is open, with a quest that would normally bring
    // up the marker. It must stay away until the visit ends.
    setQuest(QuestState::Accepted);
    EXPECT_FALSE(hasMarker());
    PressDone();
    // No time passes after Done, so the marker returns at once and doesn't wait for the board to
    // slide away.
    EXPECT_TRUE(hasMarker());
    setQuest(QuestState::Completed);
    EXPECT_FALSE(hasMarker());
}

}  // namespace
