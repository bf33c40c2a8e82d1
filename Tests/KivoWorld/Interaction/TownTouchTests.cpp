// What was authored in the real places answers a finger.
#include "Camera/CameraFocusBehaviour.h"
#include "Camera/ICameraController.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Display/Camera.h"
#include "Interaction/InteractableObject.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Npc/INpc.h"
#include "Physics/Collider.h"
#include "Props/BoopVocabularyBehaviour.h"
#include "Records/EnumNames.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Shop/IShopkeeperDirectory.h"
#include "Shop/ShopDoor.h"

namespace {

// Runs the authored town and shops and sends rays as a finger would, to find props and spots that
// something else covers. The helpers report every offender by name instead of stopping at the
// first, and they depend on the current camera, so the scene must have settled before they are
// called.
struct TownTouchTests : WorldFixture {
    const Transform& View() const { return Get<ICameraController>().RenderCamera()->GetTransform(); }

    // Backs away from the ground point along the view until the camera is at its old height above
    // it. At height 20 with a forward y of -0.5 the factor is -40, which puts the camera 40 units
    // back and 20 up. The view must be tilted, since a level one would divide by zero.
    void CentreViewOn(const Vector3& ground) {
        Get<ICameraController>().UpdateDefaultCameraPosition(ground +
                                                             View().Forward() * (View().Position().y / View().Forward().y));
        Step(2);
    }
    void ExpectPropsToHaveNames(const SceneObject& place) {
        // An inactive prop counts as in reach below, but its name is still required here.
        for (const auto* prop : place.FindAllBelow<BoopVocabularyBehaviour>()) {
            LocalizedDialogueLine line;
            EXPECT_TRUE(Get<IDialogueLineLookup>().TryGetLocalizedLine("prop_name_" + prop->PropKey(), line))
                << prop->Object().Name;
        }
    }
    // A collider that is much larger than its model takes the taps of what can be seen behind it.
    void ExpectPropsToBeInReach(const SceneObject& place) {
        for (const auto* prop : place.FindAllBelow<BoopVocabularyBehaviour>())
            EXPECT_TRUE(!prop->IsActive() || CanBeTapped(prop->Object())) << prop->Object().Name;
    }
    // Passes as soon as one of nine rays reaches the prop, so it may be partly covered. The prop
    // needs a collider on its own object, as its bounds give the targets.
    bool CanBeTapped(const SceneObject& prop) {
        const Bounds bounds = prop.Find<Collider>()->WorldBounds();
        const bool pans = Get<ISceneCompositionManager>().CurrentSceneId() == SceneId::Overworld;
        for (const float x : {-0.8f, 0.0f, 0.8f})
            for (const float y : {-0.8f, 0.0f, 0.8f}) {
                // Stays within 0.8 of the half size to keep off the edges. With centre (10, 1, 5)
                // and extents (2, 1, 1), the upper left target is (8.4, 1.8, 5).
                const Vector3 aim = bounds.Centre() + bounds.Extents() * Vector3(x, y, 0);
                // In the town the player can pan, so each target is seen from 60 units back along
                // the view, as if centred. Elsewhere the rays start at the camera itself.
                const Vector3 eye = pans ? aim - View().Forward() * 60.0f : View().Position();
                const auto* picked = InteractableObject::Pick(Get<Physics>(), {eye, Normalized(aim - eye)});
                if (picked && &picked->Object() == &prop) return true;
                if (picked && picked->Object().Find<INpc>()) return true;  // a shopkeeper does hide the shelf behind
            }
        return false;
    }
    // A collider between the overview and a spot would take the taps of whoever or whatever is put there.
    void ExpectSpotsToBeInReach(const SceneObject& place) {
        place.Child("Spots")->Each([&](const SceneObject& spot) {
            // Groups are told from spots by standing exactly at the origin, and parts by having a
            // parent that doesn't. A spot authored at the origin would thus be skipped, and so
            // would all of them if their root were moved.
            const bool isGroup = spot.GetTransform().Position() == Vector3(0);
            const bool isPartOfSpot = spot.Parent()->GetTransform().Position() != Vector3(0);
            if (isGroup || isPartOfSpot) return;
            const bool isLow = spot.Name.starts_with("GemBox") || spot.Name.starts_with("Reading");
            const Vector3 aim = spot.GetTransform().Position() + Axis::Up * (isLow ? 0.4f : 1.5f);
            // Starts 20 units before the target and stops 1.5 short of it, so a collider right at
            // the spot isn't reported as covering it.
            const auto hit = Get<Physics>().Raycast({aim - View().Forward() * 20.0f, View().Forward()}, 18.5f);
            if (hit) ADD_FAILURE() << spot.Name << " is behind " << hit->Object().Name;
        });
    }
};

TEST_F(TownTouchTests, PropsHaveNamesSpotsAreInReachAndEachShopOpensAtATap) {
    UseRealScenes();
    ChangePlayerState([](Json& state) { state.Set("worldScore", 1000); });  // everything is unlocked
    Launch();
    Run(1);
    ExpectPropsToHaveNames(*FindObject("Town"));
    ExpectPropsToBeInReach(*FindObject("Lots"));
    ExpectPropsToBeInReach(*FindObject("Props"));
    ExpectSpotsToBeInReach(*FindObject("Town"));

    auto& places = Get<ISceneCompositionManager>();
    for (const SceneId shop : {SceneId::Cafe, SceneId::KivoMart, SceneId::Restaurant, SceneId::ClothingShop}) {
        SCOPED_TRACE(EnumName(shop));
        // A lot is named after its scene, as in "ClothingShopLot", so renaming either breaks the
        // lookup.
        const SceneObject& lot = *FindObject(std::string(EnumName(shop)) + "Lot");
        const Vector3 door = lot.Child("Door")->GetTransform().Position();
        CentreViewOn(door);
        Tap(OnScreen(door + Axis::Up * 2.0f));
        // The scene id alone isn't enough: the room is searched by name next, so the transition
        // has to be over too.
        RunUntil([&] { return places.CurrentSceneId() == shop && !places.IsTransitioning(); });
        ExpectPropsToHaveNames(*FindObject("Room"));
        ExpectPropsToBeInReach(*FindObject("Room"));
        ExpectSpotsToBeInReach(*FindObject("Room"));
        GoTo(SceneId::Overworld);
        Step(2);
    }

    Get<IShopkeeperDirectory>().ClearShopkeeper("clothing_shop");
    // Leaving and coming back makes the town be entered with the directory already changed.
    GoTo(SceneId::Cafe);
    GoTo(SceneId::Overworld);
    Step(2);
    const SceneObject& building = FindObject("ClothingShopLot")->FindBelow<ShopDoor>()->Object();
    EXPECT_FALSE(building.Find<CameraFocusBehaviour>()) << "nobody is in, so it stays shut";
    ExpectPropsToHaveNames(building);
    // Covers the whole walk, so an error logged in any of the shops fails the test here.
    EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty());
}

}  // namespace
