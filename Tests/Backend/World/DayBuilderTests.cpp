#include "Storage/Files.h"
#include "World/DayBuilder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

TEST(DayBuilder, TheFirstDayHasNoProblems) {
    const DayBuilder day("Assets/Backend/Days/First");
    EXPECT_THAT(day.Problems(), testing::IsEmpty());
    const auto& payload = day.Content()["narrelProject"];
    EXPECT_FALSE(payload["platformProjectBase64"].Text().empty());
    EXPECT_FALSE(payload["questProjectsBase64"]["bread_for_mirra"].Text().empty());
    EXPECT_EQ(payload["localization"]["hints"]["line:bramwell_hello_2"]["tokens"].At(0)["h"].Text(), "hello");
}

TEST(DayBuilder, MistakesNameTheirFile) {
    const auto data = std::filesystem::temp_directory_path() / ("day-builder-" + std::to_string(::getpid()));
    std::filesystem::copy("Assets/Backend", data, std::filesystem::copy_options::recursive);
    const auto day = data / "Days/First";
    WriteFile(day / "Quests/lost_cat.narrel", "[cat]\n\n¡Hola, gato!\n");
    WriteFile(day / "Words.txt", "hola\n" + ReadFile(day / "Words.txt").value());
    EXPECT_THAT(DayBuilder(day).Problems(), testing::ElementsAre("Words.txt:1: expected 'word = translation'",
                                                                 "Quests/lost_cat.narrel:3: expected a translation of: gato"));
    WriteFile(day / "Day.json", "{");
    EXPECT_THAT([&] { DayBuilder{day}; }, testing::ThrowsMessage<std::runtime_error>(testing::StartsWith("Day.json: line 1")));
    std::filesystem::remove_all(data);
}

}  // namespace
