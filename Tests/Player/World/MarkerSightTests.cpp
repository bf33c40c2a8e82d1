// What lies over the town, on a phone whose camera and bar for gestures cover the edges.
#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Elements/Document.h"
#include "Elements/Documents.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Player/Playthrough.h"
#include "PlayerState/QuestStateSnapshot.h"
#include "Props/IPropLabelManager.h"
#include "Quest/IQuestManager.h"
#include "Quest/QuestToastSignals.h"
#include "Reactions/Artboards/EmoteArtboard.h"
#include "Scene/SceneObject.h"
#include "Widgets/VectaWidget.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// Sets up a town with a marker to look for and gives the tests a search for faults. FindFaults
// gathers the markers from all documents on the screen and holds each against the safe area and
// the parts of the HUD, and ExpectAllInSight looks a second time before it fails. Tests move the
// camera between such looks.
struct MarkerSightTests : testing::Test {
    // The seed is fixed so that each run meets the same town. A derived fixture passes another
    // screen, and its text replaces the default margins altogether.
    explicit MarkerSightTests(const std::string& screen = "--safe-top 30 --safe-bottom 20")
        : Game("world --from veteran --seed 5 " + screen) {
        Game.LeaveConversation();
        // Somebody waits for the learner to come back, whose portrait shows the way.
        auto& quests = Game.Service<IQuestManager>();
        const QuestDefinition quest{"bread_for_mirra", "bramwell", QuestType::Topical, "", "", {}};
        quests.Initialize({quest, {"song_for_sollo", "sollo", QuestType::Topical, "", "", {}}});
        const QuestStateSnapshot patch{{{QuestStateEntry{"bread_for_mirra", "", "accepted", "", 0}}}};
        // The patch goes from None straight to accepted, without the offer being played, and the
        // wait below gives the markers time to appear.
        quests.TryApplyServerPatch(&patch, quest, QuestState::None, 0, false);
        Game.Wait(1);
    }

    Panel& Screen() { return Game.Service<Documents>().Screen(); }
    std::shared_ptr<Element> Part(std::string_view name) { return Screen().Top().Find(name); }

    static bool Holds(const Rect& area, const Rect& place) {
        // Half a unit of slack on each side, so a marker at X 39.6 still counts as inside an area
        // that begins at 40, while one at 39.4 does not.
        const float rounding = 0.5f;
        return place.X >= area.X - rounding && place.Max().x <= area.Max().x + rounding && place.Y >= area.Y - rounding &&
               place.Max().y <= area.Max().y + rounding;
    }
    static void Collect(const std::shared_ptr<Element>& element, std::vector<std::shared_ptr<Element>>& markers) {
        const auto has = [&](std::string_view name) { return element->HasClass(name); };
        if (element->IsShown() && (has("marker") || has("indicator__bubble") || has("indicator__card")))
            markers.push_back(element);
        // Goes on into the children whether or not the element itself was collected, so a bubble
        // inside a marker is judged on its own as well.
        for (const auto& child : element->InnerChildren()) Collect(child, markers);
    }

    // Which of the markers on the screen are cut off or covered.
    std::string FindFaults() {
        std::vector<std::shared_ptr<Element>> markers;
        for (const auto& document : Screen().Top().InnerChildren()) Collect(document, markers);
        const Rect screen{0, 0, Screen().Size().x, Screen().Size().y}, safe = Screen().SafeArea();
        std::string faults;
        for (const auto& marker : markers) {
            const Rect place = marker->WorldBounds();
            // Markers without a size or wholly off the screen are no fault. One that lies partly
            // on the screen is kept, because that is the case the safe area check has to catch.
            if (place.Width < 1 || !place.Overlaps(screen)) continue;
            // Counted after the skip, so the number stands for markers really judged. The tests
            // demand a minimum of it, since a search that finds no markers also finds no faults.
            ++Seen;
            const auto blame = [&](std::string_view what) {
                faults += fmt::format("{} {} at {}, {}\n", what, marker->Name(), place.X, place.Y);
            };
            if (!Holds(safe, place)) blame("the edge cuts");
            for (const auto* part :
                 {"menu-top-bar__back-button", "progress-bar-container", "quest-button", "friendship-button", "quest-toast"}) {
                const auto cover = Part(part);
                // A part that isn't in the current scene or isn't shown covers nothing. Any
                // overlap at all is a fault, without the slack that the edges get.
                if (cover && cover->IsShown() && cover->WorldBounds().Overlaps(place)) blame(part);
            }
        }
        return faults;
    }
    // A marker may be on its way out at that moment, but not for longer.
    void ExpectAllInSight(const std::string& when) {
        if (FindFaults().empty()) return;
        // Only the second look can fail the test, so a marker that fades or moves away within 0.3
        // seconds is forgiven. Both looks add to Seen.
        Game.Wait(0.3);
        EXPECT_EQ(FindFaults(), "") << when;
    }

    int Seen = 0;
    Playthrough Game;
};

struct SidewaysPhoneTests : MarkerSightTests {
    SidewaysPhoneTests() : MarkerSightTests("--size 540x270 --safe-left 40 --safe-right 30 --safe-bottom 12") {}

    void ExpectInReach(const std::vector<std::string>& names) {
        for (const auto& name : names) {
            const auto part = Part(name);
            // In a helper the assertion leaves only the helper. The remaining names go unchecked,
            // but the calling test runs on.
            ASSERT_TRUE(part && part->IsShown()) << name;
            EXPECT_TRUE(Holds(Screen().SafeArea(), part->WorldBounds())) << name << " at " << part->WorldBounds().X;
        }
    }
};

TEST_F(MarkerSightTests, MarkersMakeWayForTheHudAToastAndWhatTheDeviceCovers) {
    auto& cameras = Game.Service<ICameraController>();
    const Vector3 start = cameras.RenderCamera()->GetTransform().Position();
    // The round without a toast comes first, so that no toast from the other round can linger in
    // it.
    for (const bool hasToast : {false, true}) {
        for (float way = -12; way <= 12; way += 1.5f) {
            // Each step looks from two places, one along the x axis and one on a slant: for -6
            // these are (-6, 0, 0) and (-3, 0, -6). Both are added to the same start, so the steps
            // don't pile up.
            for (const Vector3& from : {Vector3(way, 0, 0), Vector3(way / 2, 0, way)}) {
                // The round outlasts a single toast, so a new one is asked for whenever the last
                // is no longer shown.
                if (hasToast && !Part("quest-toast")->IsShown())
                    Game.Service<IPublisher<QuestToastPreviewRequestedSignal>>().Publish({NpcKey::Mirra});
                cameras.UpdateDefaultCameraPosition(start + from);
                Game.Wait(0.7);
                ExpectAllInSight(fmt::format("{} {}{}", from.x, from.z, hasToast ? " with a toast" : ""));
            }
        }
    }
    // From -12 to 12 in steps of 1.5 there are 17 values, with two places each and two rounds,
    // which makes 68 stops. The bound asks for a little over two markers a stop.
    EXPECT_GT(Seen, 150);
}

TEST_F(MarkerSightTests, APropsNameAndItsHintAreSeenWhereverThePropStands) {
    auto& camera = *Game.Service<ICameraController>().RenderCamera();
    const Vector2 pixels = Screen().Size() * Screen().PixelsPerUnit();
    // The places are fractions of the screen, near its edges and corners, where a label has least
    // room.
    for (const Vector2& place : {Vector2(0.1f, 0.05f), {0.5f, 0.02f}, {0.9f, 0.1f}, {0.5f, 0.99f}, {0.02f, 0.5f}}) {
        // Works backwards from the screen: the point 60 along the ray through that pixel, less the
        // camera's position, is the offset at which the prop would appear there. It is handed over
        // together with the camera's object.
        const Vector3 prop = camera.ScreenToRay(place * pixels).At(60) - camera.GetTransform().Position();
        Game.Service<IPropLabelManager>().Show("prop_name_bench", camera.Object(), prop);
        Game.Wait(0.5);
        const std::string where = fmt::format("{} {}", place.x, place.y);
        ExpectAllInSight(where);
        // FindFaults passes over anything narrower than 1, so a label that never appeared has to
        // be caught here.
        ASSERT_GT(Part("prop-label-card")->WorldBounds().Width, 1) << where;

        // Centre of the label's last word, divided by the screen size, because a scripted tap
        // takes fractions from 0 to 1.
        const Vector2 word = Part("prop-label-text")->InnerChildren().back()->WorldBounds().Centre() / Screen().Size();
        Game.Play(fmt::format(R"({{"tap": [{}, {}]}}
                                 {{"wait": 0.3}})",
                              word.x, word.y));
        const auto popup = Part("prop-label")->Parent()->Find("hint-popup");
        const Rect hint = popup->WorldBounds(), safe = Screen().SafeArea();
        EXPECT_FALSE(popup->HasClass("hint-popup--hidden")) << where;
        // The popup is checked from top to bottom here, not sideways.
        EXPECT_TRUE(hint.Y >= safe.Y && hint.Max().y <= safe.Max().y) << where << ": " << hint.Y;
        EXPECT_FALSE(hint.Overlaps(Part("quest-button")->WorldBounds())) << where;
        Game.Play(R"({"tap": [0.5, 0.7]}
                     {"wait": 0.5})");
    }
}

TEST_F(SidewaysPhoneTests, NothingLiesUnderTheCoveredSides) {
    auto& cameras = Game.Service<ICameraController>();
    const Vector3 start = cameras.RenderCamera()->GetTransform().Position();
    for (const float way : {-12, -6, 0, 6, 12}) {
        cameras.UpdateDefaultCameraPosition(start + Vector3(way, 0, 0));
        Game.Wait(0.7);
        ExpectAllInSight(fmt::format("{}", way));
    }
    EXPECT_GT(Seen, 5);
    ExpectInReach({"menu-top-bar__back-button", "quest-button", "friendship-button"});
    Game.Tap("quest-button");
    Game.Wait(1);
    ExpectInReach({"quest-panel", "quest-exit-button"});
    Game.Tap("quest-exit-button");
    Game.Tap("Bramwell");
    Game.Until("dialogue-panel");
    Game.Wait(1);
    ExpectInReach({"dialogue-panel"});
}

TEST_F(SidewaysPhoneTests, AFeelingIsSeenBelowAToast) {
    auto& cameras = Game.Service<ICameraController>();
    // Steps back by 2 along z from the default view before the toast and the feeling are sent.
    cameras.UpdateDefaultCameraPosition(cameras.RenderCamera()->GetTransform().Position() - Vector3(0, 0, 2));
    Game.Service<IPublisher<QuestToastPreviewRequestedSignal>>().Publish({NpcKey::Mirra});
    Game.Wait(1);
    Game.Service<IPublisher<NpcEmoteSignal>>().Publish({NpcKey::Bramwell, CharacterEmote::Celebrate});
    Game.Wait(0.5);
    ASSERT_TRUE(Part("quest-toast")->IsShown());
    constexpr float emptyAbove = 20;
    for (const auto* widget : Game.All<VectaWidget>()) {
        const auto* emote = dynamic_cast<const EmoteArtboard*>(widget->Artboard().get());
        if (!emote) continue;
        // Turns a height on the artboard into one on the screen, as a share of the artboard's
        // height. The top 20 units of the drawing are empty and don't count: a drawing that begins
        // at 100 on a board of 1000 starts, on a screen of 800, at 120 / 1000 * 800 = 96.
        const float top = (emote->DrawnArea().Y + emptyAbove) / emote->Size().y * Screen().Size().y;
        EXPECT_GT(top, Part("quest-toast")->WorldBounds().Max().y);
    }
}

}  // namespace
