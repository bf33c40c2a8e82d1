#include "Records/Record.h"

#include <map>

#include <gtest/gtest.h>

namespace {

enum class ChestTier { Common = 1, Rare, Epic, Mega };
enum class GuideKey { None, Kivo };
std::string WireName(GuideKey key) { return key == GuideKey::Kivo ? "kivo" : "none"; }

struct Crown {
    int Level = 0;
    std::optional<std::string> Note;
};

struct Tap {
    static constexpr std::string_view TypeName = "tap";
    float Seconds = 0;
};
struct Shake {
    int Times = 0;
};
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
    OtherMembers Rest;
    static constexpr Wire WireNames[] = {{"Id", "course_id"}, {"Title", "", OmitAbsent}};
};

struct CommandAck {
    bool Accepted = false;
    std::optional<std::string> Error;
};
struct GradeResult : CommandAck {
    int Distance = 3;
    using Serialised = Extends<GradeResult, CommandAck, &GradeResult::Distance>;
};

}  // namespace

TEST(Records, ReadAndWriteEveryKindOfField) {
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
