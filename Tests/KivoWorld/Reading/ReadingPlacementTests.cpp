/*
 * Checks where the props of Read quests are put, how long they stand and when they carry a marker.
 * A test spawns spots around Bramwell, publishes a quest list and lets the world run until the
 * prop hangs below a spot, since the templates load over several frames. Published lists replace
 * one another as a whole, so a quest left out of the next one loses its prop. Errors gather in the
 * log and must be taken before the fixture ends.
 */
#include "KivoWorld/Npc/CastFixture.h"
#include "Reading/Placement/ReadingLocatorChoice.h"
#include "Reading/Placement/ReadingLocatorCollection.h"
#include "Reading/Placement/ReadingRegistry.h"
#include "Reading/ReadingDialogueBehaviour.h"

#include <fmt/ranges.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Bramwell is the default giver because distances in these tests are measured from him. Quests
// that should stay unplaced name Fishwell instead, who has no place near the spots.
QuestEntry ReadQuest(std::string key, std::string reading, QuestState state = QuestState::Accepted,
                     NpcKey giver = NpcKey::Bramwell) {
    QuestEntry quest;
    quest.QuestKey = std::move(key);
    quest.State = state;
    quest.QuestGiver = giver;
    quest.QuestType = QuestType::Read;
    quest.ReadingKey = std::move(reading);
    return quest;
}

// Bramwell stands at the origin.
struct ReadingPlacementTest : CastFixture {
    // With Bramwell at the origin, X is also the signed distance to him: -3 is nearer than 8. The
    // key doubles as the name of the spawned object, by which tests find the spot again.
    struct Spot {
        std::string Key;
        float X = 0;
        std::string Surface = "Horizontal";
    };
    // Quest keys in the order in which their props were placed. A key comes up again when its prop
    // is placed anew.
    std::vector<std::string> Placed;

    // Not done in a constructor, so that a test can still set Overrides before the world is
    // launched.
    void Begin() {
        LaunchWithCast();
        Get<IReadingPlacementManager>().ReadingPlaced.Subscribe(World(), [this](const auto& key) { Placed.push_back(key); });
    }
    ~ReadingPlacementTest() override { EXPECT_THAT(Log.TakeErrors(), IsEmpty()); }

    // High above the ground, since height doesn't count as distance.
    SceneObject& SpawnSpots(const std::vector<Spot>& spots, std::string_view scene = "Overworld") {
        std::vector<std::string> children;
        for (const auto& [key, x, surface] : spots)
            children.push_back(fmt::format(
                R"({{"name": "{0}", "position": [{1}, 20, 0], "components": [{{"type": "ReadingLocator", "key": "{0}", "surface": "{2}"}}]}})",
                key, x, surface));
        // The spots are children of the collection, so destroying the returned object takes all of
        // them away at once.
        auto& collection =
            Spawn(fmt::format(R"({{"components": [{{"type": "ReadingLocatorCollection", "sceneId": "{}"}}], "children": [{}]}})",
                              scene, fmt::join(children, ",")));
        Step();
        return collection;
    }
    void SetQuests(std::vector<QuestEntry> quests) { Publish(PostDialogueQuestListChangedSignal{std::move(quests)}); }
    // The prop doesn't exist until its template has loaded, so the search is repeated while the
    // world runs. The result is the name of the spot, which is its key.
    std::string WaitForSpotOf(std::string_view prop) {
        RunUntil([&] { return FindObject(prop) && FindObject(prop)->Parent()->Find<ReadingLocator>(); });
        return FindObject(prop)->Parent()->Name;
    }
    // Markers go by the reading key, such as "note", and not by the quest's key.
    bool HasMarker(const std::string& id) { return Get<IPoiManager>().TryGetPoiMarkerPosition(id).has_value(); }
};

TEST(ReadingLocatorChoiceTest, TheStableIndexHashesUtf16Units) {
    // The index is reduced to the given count, so a count of 2^32 leaves the whole 32-bit hash to
    // compare.
    constexpr std::size_t All = std::size_t(1) << 32;
    EXPECT_EQ(ReadingLocatorChoice::GetStableIndex("foobar", All), 0xbf9cf968);
    // Three UTF-16 units: one for the first letter and a surrogate pair for the emoji. In UTF-8
    // the same text has six bytes, so hashing bytes would give another value, which plain "foobar"
    // can't reveal.
    EXPECT_EQ(ReadingLocatorChoice::GetStableIndex("ñ😀", All), 0xcbbfe449u);
}

TEST_F(ReadingPlacementTest, ASpotThatFitsAndIsNearComesFirstThenTheNearestThenAny) {
    Begin();
    SpawnSpots({{"wall", 1, "Vertical"}, {"b", 8}, {"a", -3}, {"farthest", 20}, {"far", 15}});
    std::vector<QuestEntry> quests;
    // Earlier quests stay in the list, or their props would go and their spots would be free
    // again. Waiting for each placement keeps the order of choice certain.
    const auto place = [&](const std::string& key) {
        quests.push_back(ReadQuest(key, "sign"));
        SetQuests(quests);
        RunUntil([&] { return Placed.size() == quests.size(); });
    };
    const auto isTaken = [&](std::string_view spot) {
        return FindObject(spot)->FindBelow<ReadingDialogueBehaviour>() != nullptr;
    };

    // Two horizontal spots lie within 12.5 units, a at 3 and b at 8. The odd hash picks the second
    // of the two, which is b although it was spawned first, so the order of spawning doesn't
    // decide.
    place("b");  // whose hash is odd
    EXPECT_TRUE(isTaken("b"));
    // With b taken, a is the one near spot left that fits, whatever the hash.
    place("second");
    EXPECT_TRUE(isTaken("a"));
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());

    // Nothing that fits is left within 12.5 units, so distance decides: 15 comes before 20. The
    // wall at 1 is passed over because a sign doesn't go with its vertical surface.
    place("third");
    EXPECT_TRUE(isTaken("far"));
    EXPECT_THAT(
        Log.TakeErrors(),
        ElementsAre(HasSubstr("within 12.5 units of the questgiver for reading type (sign); using nearest locator (far) at 15")));
    place("fourth");
    // The fourth sign took the last horizontal spot, at 20. Its message is dropped here so that
    // the next check sees that of the fifth alone.
    Log.TakeErrors();
    place("fifth");
    EXPECT_TRUE(isTaken("wall"));
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre(HasSubstr("No free compatible reading locator exists in scene (Overworld) for reading type (sign)")));
}

TEST_F(ReadingPlacementTest, APropStandsWhileItsQuestIsListedAndIsMarkedWhileThatIsAccepted) {
    Begin();
    SpawnSpots({{"here", 2}, {"there", 30}});
    // An acquired quest is enough for the prop but not for a marker. Publishing the same list
    // twice must not place it twice, which is why Placed holds "q" once.
    SetQuests({ReadQuest("q", "note", QuestState::Acquired)});
    SetQuests({ReadQuest("q", "note", QuestState::Acquired)});  // while the template loads
    EXPECT_EQ(WaitForSpotOf("Note"), "here");
    EXPECT_THAT(Placed, ElementsAre("q"));
    EXPECT_FALSE(HasMarker("note"));

    SetQuests({ReadQuest("q", "note")});
    EXPECT_TRUE(HasMarker("note"));
    // Tapped ids are compared with their case, so "Note" asks for nothing while "note" does.
    Publish(PoiTappedSignal{"Note"});
    EXPECT_FALSE(Get<IReadingScreenRequestQueue>().TryConsume());
    Publish(PoiTappedSignal{"note"});
    EXPECT_EQ(Get<IReadingScreenRequestQueue>().TryConsume().value().ReadingKey, "note");

    // From here a conversation with Bramwell is under way, and a tap on the marker must leave the
    // queue empty.
    auto& bramwell = *Get<INpcManager>().TryGetNpcControllerForKey(NpcKey::Bramwell);
    Publish(ExternalInteractionRequestedSignal{bramwell.GetInteractableObject()});
    Publish(PoiTappedSignal{"note"});
    EXPECT_FALSE(Get<IReadingScreenRequestQueue>().TryConsume()) << "the learner talks with him";

    // Completion takes away the marker, yet the prop stays as long as the quest is listed.
    SetQuests({ReadQuest("q", "note", QuestState::Completed)});
    EXPECT_TRUE(FindObject("Note"));
    EXPECT_FALSE(HasMarker("note"));
    // The finished quest q still owns the prop. The accepted quest r brings the marker back,
    // because its "NOTE" counts as the same reading.
    SetQuests({ReadQuest("q", "note", QuestState::Completed), ReadQuest("r", "NOTE", QuestState::Accepted, NpcKey::Fishwell)});
    EXPECT_TRUE(HasMarker("note")) << "here alone the key's case doesn't count";

    // The letter is given up while it loads, and the attempt that follows places the sign.
    SetQuests({ReadQuest("q", "letter")});
    SetQuests({ReadQuest("q", "sign")});
    // The note gave its spot back when its quest changed to another reading, so the sign can stand
    // there too.
    EXPECT_EQ(WaitForSpotOf("Sign"), "here");
    EXPECT_FALSE(FindObject("Note") || FindObject("Letter"));
    SetQuests({});
    EXPECT_FALSE(FindObject("Sign") || HasMarker("sign"));
}

TEST_F(ReadingPlacementTest, AReadingStandsOnlyWhereItsGiverIsAndComesBackWithThePlace) {
    Begin();
    auto& readings = Get<IReadingPlacementManager>();
    // This spot has distance 0 but belongs to another scene than Bramwell, so it must not attract
    // his reading.
    SpawnSpots({{"table", 0}}, "Cafe");
    // No spot in his scene exists yet. The quest has to wait and be placed once the bench turns
    // up, without the list being published again.
    SetQuests({ReadQuest("q", "note"), ReadQuest("absent", "sign", QuestState::Accepted, NpcKey::Fishwell)});
    auto& square = SpawnSpots({{"bench", 2}});
    EXPECT_EQ(WaitForSpotOf("Note"), "bench");
    EXPECT_TRUE(readings.IsReadingPlacedInScene("q", SceneId::Overworld));
    EXPECT_FALSE(readings.IsReadingPlacedInScene("q", SceneId::Cafe));

    // The prop goes with its spot, and both the record of the placement and the marker must
    // follow.
    square.Destroy();
    Step(2);
    EXPECT_FALSE(readings.IsReadingPlacedInScene("q", SceneId::Overworld));
    EXPECT_FALSE(HasMarker("note"));

    // The same key at another position: the marker has to report the new x of 4 instead of the old
    // 2. Placed then holds "q" twice and never "absent".
    SpawnSpots({{"bench", 4}});
    EXPECT_EQ(WaitForSpotOf("Note"), "bench");
    EXPECT_EQ(Get<IPoiManager>().TryGetPoiMarkerPosition("note").value().x, 4);
    EXPECT_THAT(Placed, ElementsAre("q", "q"));
}

TEST_F(ReadingPlacementTest, WhatCannotBePlacedIsReported) {
    using Prefab = AssetReference<Template>;
    // For "blank" the first entry counts, so the second is reported as a duplicate and its prefab
    // isn't used. "lost" names a file that can't be loaded, and "bench" loads but lacks the
    // behaviour that a reading needs.
    ReadingRegistry registry({{"", Prefab()},
                              {"blank", Prefab()},
                              {"blank", Prefab("World/Templates/Readings/Note.json")},
                              {"lost", Prefab("World/Templates/Nothing.json")},
                              {"bench", Prefab("World/Templates/Props/Bench.json")}});
    // Has to be set before Begin, which launches the world with this registry in place of the
    // usual one.
    Overrides = [&](Scope& world) { world.RegisterValue(registry); };
    Begin();
    SpawnSpots({{"here", 2}});
    // Of the two quests called b the first is kept, as the report about "Note" with a capital
    // shows.
    SetQuests({ReadQuest("a", ""), ReadQuest("b", "Note"), ReadQuest("b", "note"), ReadQuest("c", "blank"),
               ReadQuest("d", "lost"), ReadQuest("e", "bench")});
    std::vector<std::string> errors;
    // Failures of loading arrive in later frames than those found in the data, and taking the
    // errors empties the log, so they are collected until all nine are there.
    RunUntil([&] {
        std::ranges::copy(Log.TakeErrors(), std::back_inserter(errors));
        return errors.size() >= 9;
    });
    EXPECT_THAT(errors,
                testing::UnorderedElementsAre(
                    HasSubstr("Read quest (a) has no reading type metadata"), HasSubstr("Duplicate Read quest identity (b)"),
                    HasSubstr("entry with an empty reading type"), HasSubstr("Encountered duplicate reading type (blank)"),
                    HasSubstr("No ReadingRegistry entry exists for reading type (note)"),  // the day's own
                    HasSubstr("No ReadingRegistry entry exists for reading type (Note)"),
                    HasSubstr("No prefab reference is assigned for reading type (blank)"),
                    HasSubstr("Failed to load prefab for reading type (lost): "),
                    HasSubstr("Failed to spawn reading (bench) because its prefab has no ReadingDialogueBehaviour")));
    EXPECT_THAT(Placed, IsEmpty());
}

}  // namespace
