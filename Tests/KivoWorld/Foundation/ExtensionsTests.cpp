/*
 * Pins the edge cases of small helpers for indexes, bits and texts, and of the conversion between
 * NPC keys and their names.
 */
#include "Foundation/Extensions.h"
#include "Npc/NpcKey.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

// The count is added or taken away once at most: -6 becomes -1, still out of range. A count of
// zero leaves the index alone.
TEST(Extensions, IndexesWrapOnce) {
    EXPECT_EQ(Wrap(-1, 5), 4);
    EXPECT_EQ(Wrap(5, 5), 0);
    EXPECT_EQ(Wrap(-6, 5), -1);
    EXPECT_EQ(Wrap(3, 0), 3);
}

// 7 has three bits, 3 and 6 have two. Equal counts sort by the smaller value.
TEST(Extensions, MoreSetBitsSortFirst) {
    std::vector values{1, 6, 2, 3, 7};
    std::ranges::sort(values, [](int a, int b) { return CompareByNonzeroBits(a, b) < 0; });
    EXPECT_THAT(values, testing::ElementsAre(7, 3, 6, 1, 2));
}

TEST(Extensions, TextsSplitAtAPattern) {
    EXPECT_THAT(SplitAndTrim(" a ; b;;\nñ ", "[;\\n]"), testing::ElementsAre("a", "b", "ñ"));
    EXPECT_THAT(SplitAndTrim("", ";"), testing::IsEmpty());
}

// Case and outer spaces are ignored and a defined number is accepted, but underscores are not
// skipped.
TEST(NpcKey, NamesTravelAsText) {
    const std::pair<const char*, NpcKey> cases[] = {
        {"kivo", NpcKey::Kivo},
        {" KIVO ", NpcKey::Kivo},
        {"9", NpcKey::Kivo},
        {"99", NpcKey::None},
        {"", NpcKey::None},
        {"CafeShopkeeper", NpcKey::CafeShopkeeper},
        {"cafe_shopkeeper", NpcKey::None},
        {"-1", NpcKey::None},
    };
    for (const auto& [text, key] : cases) EXPECT_EQ(NpcHelper::GetNpcKeyFromString(text), key) << text;
    for (const auto key : EnumValues<NpcKey>())
        EXPECT_EQ(NpcHelper::GetNpcKeyFromString(NpcHelper::GetStringFromNpcKey(key)), key);
    EXPECT_EQ(NpcHelper::GetNameLineId(NpcKey::RestaurantShopkeeper), "npc_name_restaurantshopkeeper");
    EXPECT_EQ(NpcHelper::GetIntroNodeName(NpcKey::RestaurantShopkeeper), "Intro_RestaurantShopkeeper");
}

}  // namespace
