/*
 * Checks which character stands at which spot as the score, the scene, the shopkeepers and the
 * first visit change. A spot counts as occupied as soon as a body is on its way there, which keeps
 * two spawns from meeting, and it has to come free again when the spawn fails or the character
 * leaves. Tests bring about a change, wait for the bodies and compare the name of the object that
 * a body hangs under.
 */
#include "CastFixture.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Npc/INpcUnlocks.h"
#include "Onboarding/IOnboardingCast.h"
#include "Shop/IShopkeeperDirectory.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"
#include "WorldLevel/IWorldScoreManager.h"

namespace {

using testing::ElementsAre;
using testing::StartsWith;

struct NpcPlacementTest : CastFixture {
    // The character has to be in the registry, as the result of the search is used unchecked.
    NpcEntry& EntryOf(NpcKey npcKey) { return *std::ranges::find(Settings().NpcRegistry->NpcEntries, npcKey, &NpcEntry::NpcKey); }
    std::string SpotOf(NpcKey npcKey) const { return Find(npcKey) ? Find(npcKey)->Object().Parent()->Name : "nowhere"; }
    // Without the level-up's show, which would bring newcomers in by itself.
    void SetScore(float score) {
        Get<IWorldScoreManager>().ApplyServerScore(score);
        // Comes after the score, because it is the score that queues the show.
        Get<IWorldLevelIncreasedPresentationQueue>().ResetForCourse();
    }
    // Waits for the spawn to finish and returns whether it succeeded. The spot has to exist in the
    // current scene.
    bool SpawnAt(NpcKey npcKey, std::string_view spot) {
        return Await(Get<INpcManager>().SpawnNpcAtLocatorAsync(npcKey, FindObject(spot)->Find<NpcLocator>()));
    }
};

TEST_F(NpcPlacementTest, TheCastFollowsTheWorldLevel) {
    LaunchWithCast();
    const auto& spawned = Collect<NpcSpawnSignal>();
    EXPECT_EQ(SpotOf(NpcKey::Yarro), "nowhere");

    SetScore(60);
    EXPECT_FALSE(Get<INpcManager>().IsLocatorOccupied("home_yarro")) << "a newcomer is kept for the arrival";
    // A score of 60 entitles Yarro to his home, but a newcomer doesn't move in until this call.
    Get<INpcManager>().ReleaseHomeSpawn(NpcKey::Yarro);
    SetScore(80);
    SetScore(100);  // reconciles again while the body is still loading
    // Taken before the body is there. Without that, the second change of the score could start
    // another spawn; the single signal below shows that it doesn't.
    EXPECT_TRUE(Get<INpcManager>().IsLocatorOccupied("home_yarro"));
    Await(Get<INpcManager>().WaitForPendingSpawnsAsync(SceneId::Overworld, 1000, Uncancellable));
    EXPECT_EQ(SpotOf(NpcKey::Yarro), "HomeYarro");
    EXPECT_EQ(spawned.size(), 1u);
    EXPECT_EQ(Get<INpcManager>().TryGetNpcPlacement(NpcKey::Yarro).value().SceneId, SceneId::Overworld);

    SetScore(0);
    EXPECT_EQ(FindObject("Yarro"), nullptr);
    EXPECT_FALSE(Get<INpcManager>().IsLocatorOccupied("home_yarro"));
}

TEST_F(NpcPlacementTest, BodiesLeaveWithTheirPlaceAndAreUsedAgain) {
    LaunchWithCast();
    const NpcController* body = Find(NpcKey::Mirra);
    // Left switched on when the scene goes, to see that a body used again doesn't bring its old
    // state along.
    Publish(NpcTalkingChangedSignal{NpcKey::Mirra, true});
    GoTo(SceneId::Cafe);
    EXPECT_EQ(Find(NpcKey::Mirra), nullptr);

    GoTo(SceneId::Overworld);
    Run(0.5);
    // The very same object as before the trip, not a new copy.
    EXPECT_EQ(Find(NpcKey::Mirra), body);
    EXPECT_EQ(StateOf(NpcKey::Mirra), "Idle");
    const Vector3 home = PlaceOf(NpcKey::Mirra);
    // When she sets out is left to chance, so the loop gives her up to two minutes and stops once
    // she has moved by more than 0.1.
    for (int second = 0; second < 120 && Distance(PlaceOf(NpcKey::Mirra), home) <= 0.1f; ++second) Run(1);
    EXPECT_GT(Distance(PlaceOf(NpcKey::Mirra), home), 0.1f) << "she strolls on the new mesh";
}

TEST_F(NpcPlacementTest, ANewcomerWhoIsKeptFromHomeCanBePlacedElsewhere) {
    LaunchWithCast();
    // Has to precede the score that would entitle him to his home.
    Get<INpcManager>().SuppressHomeSpawn(NpcKey::Yarro);
    SetScore(60);
    EXPECT_FALSE(Get<INpcManager>().IsLocatorOccupied("home_yarro"));

    EXPECT_FALSE(SpawnAt(NpcKey::Yarro, "HomeMirra"));
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("Failed to spawn NPC Yarro at locator home_mirra because it is already occupied by NPC Mirra"));
    EXPECT_TRUE(SpawnAt(NpcKey::Yarro, "Balcony"));
    // His home is free, but he already stands on the balcony, and a character has one place at a
    // time.
    EXPECT_FALSE(SpawnAt(NpcKey::Yarro, "HomeYarro"));
    Run(15);
    EXPECT_EQ(PlaceOf(NpcKey::Yarro), Vector3(0, 3, 9)) << "off the mesh nobody roams";
}

struct FirstVisit final : IOnboardingNpcFilter, IOnboardingLocatorDirectory {
    // Keeps Mirra out altogether and sends Sollo to a home that isn't his own; the others get no
    // special treatment.
    bool IsAllowedToSpawn(NpcKey npcKey) const override { return npcKey != NpcKey::Mirra; }
    std::optional<std::string> TryGetLocatorKey(NpcKey npcKey) const override {
        return npcKey == NpcKey::Sollo ? std::optional("home_yarro") : std::nullopt;
    }
};

TEST_F(NpcPlacementTest, ACounterReplacesHomeAndTheFirstVisitReplacesBoth) {
    // Ties the shops to spots: whoever serves "kiosk" stands on the balcony, whoever serves
    // "stall" at Mirra's home.
    Settings().ShopkeeperLocatorRegistry->Entries.push_back({"kiosk", NpcLocatorKey{{"balcony"}, SceneId::Overworld}});
    Settings().ShopkeeperLocatorRegistry->Entries.push_back({"stall", NpcLocatorKey{{"home_mirra"}, SceneId::Overworld}});
    Overrides = [](Scope& world) { world.Register<FirstVisit>().As<IOnboardingNpcFilter, IOnboardingLocatorDirectory>(); };
    Launch();
    // The shopkeepers are chosen while the town is away, so their places are settled when it is
    // entered again.
    GoTo(SceneId::Cafe);
    auto& shopkeepers = Get<IShopkeeperDirectory>();
    shopkeepers.SetShopkeeper("kiosk", "bramwell");
    // Refused, as he already has the kiosk, which leaves the stall free for Sollo.
    shopkeepers.SetShopkeeper("stall", "bramwell");
    shopkeepers.SetShopkeeper("stall", "sollo");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(StartsWith("Bramwell already serves shop 'kiosk' and cannot also serve 'stall'")));

    GoTo(SceneId::Overworld);
    RunUntil([&] { return Find(NpcKey::Bramwell) && Find(NpcKey::Sollo); });
    EXPECT_EQ(SpotOf(NpcKey::Bramwell), "Balcony");
    // The stall would put him at Mirra's home, but the first visit has the last word. Bramwell,
    // whom it doesn't mention, goes to his counter.
    EXPECT_EQ(SpotOf(NpcKey::Sollo), "HomeYarro");
    EXPECT_EQ(SpotOf(NpcKey::Mirra), "nowhere");
}

TEST_F(NpcPlacementTest, ABodyThatCannotBeUsedIsLoggedAndLeavesItsSpotFree) {
    LaunchWithCast();
    // Three stages at which a body can fail: no file is named, the file can't be loaded, or what
    // it holds is no character.
    const std::pair<const char*, const char*> cases[] = {
        {"", "No prefab reference assigned for NPC (Wrenna)"},
        {"World/Missing.json", "Failed to load prefab for NPC (Wrenna): "},
        {"World/Templates/Spots/Home.json", "Failed to spawn NPC Wrenna because its prefab has no NpcController component"}};
    for (const auto& [file, error] : cases) {
        EntryOf(NpcKey::Wrenna).BodyTemplate = AssetReference<Template>(file);
        EXPECT_FALSE(SpawnAt(NpcKey::Wrenna, "Balcony"));
        EXPECT_THAT(Log.TakeErrors(), ElementsAre(StartsWith(error)));
        // Each failure has to give the balcony back, or the next case would fail because of the
        // occupied spot and log another error.
        EXPECT_FALSE(Get<INpcManager>().IsLocatorOccupied("balcony"));
    }
}

TEST_F(NpcPlacementTest, WhereRegistryAndLevelTableDisagreeItIsLogged) {
    ChangePlayerState([](Json& state) {
        state.Set("worldLevels", Json::Parse(R"([{"level": 0, "requiredWorldScore": 0, "unlocks": [
            {"unlockId": "character_MIRRA", "unlockType": 2}, {"unlockId": "character_nobody", "unlockType": 2}]}])"));
    });
    // Leaves each side with something the other lacks: the registry has Rusk without an unlock,
    // and the level table has "nobody" without an entry. It must happen before the launch reads
    // the registry.
    std::erase_if(Settings().NpcRegistry->NpcEntries,
                  [](const NpcEntry& entry) { return entry.NpcKey != NpcKey::Mirra && entry.NpcKey != NpcKey::Rusk; });
    Launch();
    // Clears what the launch has logged, so the errors below come from the question that follows.
    Log.TakeErrors();

    auto& unlocks = Get<INpcUnlocks>();
    EXPECT_THAT(unlocks.GetUnlockedNpcKeys(), ElementsAre("mirra"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(StartsWith("NPC Rusk can be placed in the world but has no unlock"),
                                              StartsWith("World-level unlock 'character_nobody' at level 0 does not match")));
    // Looks the id up in the registry and not in the level table, so Rusk is found although no
    // level unlocks him. Upper and lower case are the same here.
    EXPECT_EQ(unlocks.TryGetNpcKeyForUnlockId("character_RUSK"), NpcKey::Rusk);
    // Nothing follows the prefix, the prefix is a different one, or the character was removed from
    // the registry above.
    for (const auto* id : {"character_", "building_cafe", "character_sollo"}) EXPECT_FALSE(unlocks.TryGetNpcKeyForUnlockId(id));
}

}  // namespace
