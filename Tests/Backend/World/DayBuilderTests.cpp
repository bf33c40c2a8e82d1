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

}  // namespace
