/*
 * The gallery is paged through by its buttons, and the tests read what the scene has come to:
 * poses, built meshes, hit areas and texts. TurnTo finds a page by its title, and CardPose reduces
 * a card to a row of numbers, so that two moments of an animation can be compared.
 */
#include "AnimSequencer/Chains/FlowChain.h"
#include "Canvas/Canvases.h"
#include "Canvas/EventSystem.h"
#include "Canvas/Graphic.h"
#include "Canvas/RectTransform.h"
#include "Player/Playthrough.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;

struct GalleryTests : testing::Test {
    // Relies on the page's title being the first text. It gives up after twelve turns, and the
    // failed assertion then leaves just this helper, not the test that called it.
    void TurnTo(const std::string& title) {
        Game.Until("Next");
        for (int turns = 0; turns < 12 && Game.Texts().front() != title; ++turns) {
            Game.Tap("Next");
            Game.Wait(0.3);
        }
        ASSERT_EQ(Game.Texts().front(), title);
    }

    // Where each graphic on the chain's card is, how large, and how opaque.
    std::vector<float> CardPose() {
        std::vector<float> pose;
        // The card is the first child of the object that holds the chain. The first chain found is
        // taken, so the page should have no other.
        SceneObject& page = *Game.All<FlowChain>().front()->Object().Parent();
        for (const Graphic* graphic : page.Children().front()->FindAllBelow<Graphic>()) {
            const Transform& place = graphic->GetTransform();
            // Six numbers for each graphic, in a fixed order: x, y, horizontal scale, width, the
            // rotation's z and the opacity.
            pose.insert(pose.end(),
                        {place.LocalPosition().x, place.LocalPosition().y, place.LocalScale().x,
                         RectTransform::Of(graphic->Object()).Size().x, place.LocalRotation().z, graphic->GetColor().A});
        }
        return pose;
    }

    Playthrough Game{"gallery"};
};

TEST_F(GalleryTests, AChainEndsInTheSamePoseWhetherItIsWatchedOrSkipped) {
    const auto waitingSteps = {"A motion", "A wait", "Side by side", "One after the other", "A clip"};
    TurnTo("Chains");
    for (const char* step : waitingSteps) {
        Game.Until(step);
        // Long enough for the step to finish by itself, so that this run is never cut short.
        Game.Wait(3);
        Game.Tap("Continue");
    }
    Game.Until("The end");
    const auto watched = CardPose();

    Game.Tap("Again");
    for (const char* step : waitingSteps) {
        Game.Until(step);
        Game.Wait(0.1);
        Game.Tap("Skip");
        Game.Wait(0.8);
        // After a skip the chain may wait at this step or have gone on. Continue is tapped only
        // while the step's title is still shown, or the tap could hit the next one.
        if (std::ranges::count(Game.Texts(), step) > 0) Game.Tap("Continue");
    }
    Game.Until("A step from elsewhere");
    // The card must not have its final pose yet, or the comparison below would prove nothing about
    // the last skip.
    EXPECT_NE(CardPose(), watched);
    Game.Tap("Skip");
    Game.Wait(0.2);
    EXPECT_THAT(Game.Texts(), Contains("The end"));
    // The two runs reach the pose by different sums of floats, so it may differ by a thousandth.
    EXPECT_THAT(CardPose(), testing::Pointwise(testing::FloatNear(1e-3f), watched));
}

TEST_F(GalleryTests, AChainThatIsStartedAgainKeepsNothingOfTheAbandonedRun) {
    TurnTo("Chains");
    Game.Wait(2.5);
    const auto afterTheFirstStep = CardPose();
    Game.Tap("Continue");
    Game.Wait(2.5);
    Game.Tap("Continue");
    Game.Until("Side by side");
    // The chain is abandoned in its third step. Whatever the second and third have moved or faded
    // must be put back, or the first step would end in another pose than before.
    Game.Tap("Again");
    Game.Wait(2.5);
    EXPECT_THAT(CardPose(), testing::Pointwise(testing::FloatNear(1e-3f), afterTheFirstStep));
}

TEST_F(GalleryTests, PagesAtRestBuildNoMesh) {
    for (const char* page : {"Controls", "Panels", "Shapes", "Plain, sliced, tiled"}) {
        TurnTo(page);
        Game.Wait(1);
        // The counter is read once the page has settled. A single graphic that is built again in
        // the next half second would raise it.
        const int built = Game.Service<Canvases>().BuiltGraphics();
        Game.Wait(0.5);
        EXPECT_EQ(Game.Service<Canvases>().BuiltGraphics(), built) << page;
    }
}

TEST_F(GalleryTests, TheShapedHitAreaEndsAtItsTriangle) {
    TurnTo("More cores, and mutators");
    // Points are given as fractions of the screen, so they hold for whatever size it has.
    const auto isHit = [&](Vector2 fraction) {
        return Game.Service<EventSystem>().IsOverInterface(fraction * Game.Service<Canvases>().ScreenSize());
    };
    EXPECT_TRUE(isHit({0.81f, 0.36f}));
    EXPECT_FALSE(isHit({0.745f, 0.39f}));  // the top left corner of its rectangle
}

TEST_F(GalleryTests, TheBoundPageFollowsTheScore) {
    Game.Until("Previous");
    Game.Tap("Previous");
    Game.Until("250 points");
    // Each tap adds 250 points: from 250 three of them lead to 1000, where the button can't be
    // touched any more.
    for (int taps = 0; taps < 3; ++taps) Game.Tap("Score");
    Game.Until("1000 points");
    EXPECT_THAT(Game.Texts(), Contains("¡Muy bien!"));
    EXPECT_THAT(Game.Touchable(), testing::Not(Contains("Score")));
}

}  // namespace
