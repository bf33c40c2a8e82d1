/*
 * Reads structs from JSON and writes them back, matching fields to members by name. The sample
 * types cover the kinds of field, and the tests pass them through dialects that differ in the case
 * of names, the form of enums and the spelling of map keys. A wrong kind throws an error with the
 * path to it, while a missing member leaves the field at its default.
 */
#include "Records/OrderedMap.h"
#include "Records/Record.h"

#include <map>

#include <gtest/gtest.h>

namespace {

enum class ChestTier { Common = 1, Rare, Epic, Mega };
enum class GuideKey { None, Kivo };
// Replaces the enum's own name in the record: the guide is written as kivo, where a ChestTier
// gives Rare.
std::string WireName(GuideKey key) { return key == GuideKey::Kivo ? "kivo" : "none"; }

struct Crown {
    int Level = 0;
    std::optional<std::string> Note;
};

struct Tap {
    static constexpr std::string_view TypeName = "tap";
    float Seconds = 0;
};
// Has no TypeName, so the struct's own name stands in the type member, as in "type":"Shake".
struct Shake {
    int Times = 0;
};
// Takes a gesture whose type matches no other alternative and keeps the name it came with, such as
// wave.
struct UnknownGesture {
    static constexpr std::string_view TypeName = "";
    std::string Type;
};

struct Course {
    std::string Id;
    std::optional<std::string> Title;
    std::int64_t UserId = 0;
    float Ratio = 0.1f;
    std::vector<Crown> Crowns;
    std::map<int, ChestTier> Days;
    GuideKey Guide = GuideKey::None;
    std::variant<Tap, Shake, UnknownGesture> Gesture;
    Json Payload;
    std::vector<Course> Parts;
    // Collects members that no field claims, such as extra, so that they are written back too.
    OtherMembers Rest;
    // Fields not listed here use their own name with a small first letter: UserId becomes userId.
    // Title is left out when absent, while a Note without a value is written as null.
    static constexpr Wire WireNames[] = {{"Id", "course_id"}, {"Title", "", OmitAbsent}};
};

struct CommandAck {
    bool Accepted = false;
    std::optional<std::string> Error;
};
// The base's members are written before its own.
struct GradeResult : CommandAck {
    int Distance = 3;
    using Serialised = Extends<GradeResult, CommandAck, &GradeResult::Distance>;
};

}  // namespace

TEST(Records, ReadAndWriteEveryKindOfField) {
    // The userId is 2^53 + 1, which a double cannot hold, so it must stay a whole number all the
    // way.
    const std::string text =
        R"({"course_id":"es","userId":9007199254740993,"ratio":0.1,"crowns":[{"level":3,"note":null}],"days":{"7":"Rare"},)"
        R"("guide":"kivo","gesture":{"type":"Shake","times":2},"payload":{"b":1,"a":null},"parts":[],"extra":[1.5]})";
    const auto course = ReadRecord<Course>(text, Dialect::Bridge);
    EXPECT_EQ(course.UserId, 9007199254740993);
    EXPECT_EQ(course.Days.at(7), ChestTier::Rare);
    EXPECT_EQ(WriteRecord(course, Dialect::Bridge), text);
    EXPECT_EQ(ReadRecord<GradeResult>(R"({"accepted":true})").Distance, 3);
    EXPECT_EQ(WriteRecord(GradeResult()), R"({"accepted":false,"error":null,"distance":3})");
}

static std::string ReadingErrorOf(std::string_view text, Dialect dialect = Dialect::Plain) {
    try {
        ReadRecord<Course>(text, dialect);
        return "";
    } catch (const JsonError& error) { return error.what(); }
}

TEST(Records, AWrongKindIsAnErrorThatNamesThePlace) {
    // A path joins member names as the text has them, list indices and map keys; at the root there
    // is none. 4294967296 is whole but does not fit an int, so the range is at fault and not the
    // kind.
    const std::pair<std::string, std::string> cases[] = {
        {R"({"course_id":5})", "course_id: expected a text, found a whole number"},
        {R"({"crowns":[{},{"level":"secret"}]})", "crowns[1].level: expected a whole number, found a text"},
        {R"({"crowns":[{"level":1.5}]})", "crowns[0].level: expected a whole number, found a number"},
        {R"({"crowns":[{"level":4294967296}]})", "crowns[0].level: expected a number in range, found a whole number"},
        {R"({"crowns":[{"level":null}]})", "crowns[0].level: expected a whole number, found null"},
        {R"({"crowns":{}})", "crowns: expected a list, found an object"},
        {R"({"days":{"1st":1}})", "days.1st: expected a whole number as its name, found a text"},
        {R"({"days":{"1":"Legendary"}})", "days.1: expected a known name, found a text"},
        {R"([])", "expected an object, found a list"},
    };
    for (const auto& [text, error] : cases) EXPECT_EQ(ReadingErrorOf(text), error);
}

TEST(Records, DialectsDifferInCaseEnumsAndKeys) {
    EXPECT_EQ(FromJson<Crown>(Json::Parse(R"({"LEVEL":2})"), Dialect::Bridge).Level, 2);
    EXPECT_EQ(FromJson<Crown>(Json::Parse(R"({"LEVEL":2})"), Dialect::Plain).Level, 0);
    EXPECT_EQ(FromJson<ChestTier>("epic", Dialect::Backend), ChestTier::Epic);
    EXPECT_EQ(FromJson<ChestTier>(3, Dialect::Backend), ChestTier::Epic);
    EXPECT_THROW(FromJson<ChestTier>("epic"), JsonError);

    // No ChestTier has the value 9, so it is written as a number in all three dialects. Backend
    // lowers a whole run of capitals, up to the one that starts the next word: URLChest becomes
    // urlChest.
    const std::map<std::string, ChestTier> tiers{{"FirstChest", ChestTier::Rare}, {"URLChest", ChestTier(9)}};
    EXPECT_EQ(WriteRecord(tiers), R"({"FirstChest":2,"URLChest":9})");
    EXPECT_EQ(WriteRecord(tiers, Dialect::Bridge), R"({"FirstChest":"Rare","URLChest":9})");
    EXPECT_EQ(WriteRecord(tiers, Dialect::Backend), R"({"firstChest":"Rare","urlChest":9})");
}

TEST(Records, AbsentNullAndEmptyAreThreeThings) {
    struct Patch {
        // The outer optional says whether the member was there and the inner whether it was null.
        // Quests has one layer, so null and missing look the same.
        std::optional<std::optional<int>> Level;
        std::optional<std::vector<int>> Quests;
    };
    EXPECT_FALSE(ReadRecord<Patch>("{}").Level.has_value());
    EXPECT_EQ(ReadRecord<Patch>(R"({"level":null})").Level, std::optional<std::optional<int>>(std::in_place));
    EXPECT_FALSE(ReadRecord<Patch>(R"({"quests":null})").Quests.has_value());
    EXPECT_EQ(ReadRecord<Patch>(R"({"quests":[]})").Quests, std::vector<int>());
}

TEST(Records, AnUnknownTypeGoesToTheKindWithoutAName) {
    const auto read = [](const char* text) { return FromJson<std::variant<Tap, Shake, UnknownGesture>>(Json::Parse(text)); };
    EXPECT_EQ(std::get<Tap>(read(R"({"seconds":2,"type":"tap"})")).Seconds, 2);
    EXPECT_EQ(std::get<UnknownGesture>(read(R"({"type":"wave"})")).Type, "wave");
    EXPECT_EQ(std::get<UnknownGesture>(read("{}")).Type, "");
    using EitherId = std::variant<std::int64_t, std::string>;
    EXPECT_EQ(FromJson<EitherId>("es"), EitherId("es"));
    EXPECT_EQ(FromJson<EitherId>(7), EitherId(7));
}

TEST(Records, OrderedMapsKeepTheOrderOfTheDocument) {
    const std::string text = R"({"z":1,"b":2,"a":3,"m":4})";
    auto map = ReadRecord<OrderedMap<std::string, int>>(text);
    EXPECT_EQ(WriteRecord(map), text);
    map.erase("b");
    // A new value for z keeps its place, while b goes to the end because erasing gave up its old
    // one.
    map["z"] = 5;
    map["b"] = 6;
    EXPECT_EQ(map.at("m"), 4);
    EXPECT_EQ(WriteRecord(map), R"({"z":5,"a":3,"m":4,"b":6})");
}
