/*
 * Follows an item from the text in a script to the player's hands. The first tests cover the pure
 * steps, which are parsing paths, listing fallback keys and validating descriptors. The others
 * launch a world, grant and revoke through signals or the manager, and compare the journal
 * entries, where the owned variants are stored as text. Those entries can also be written
 * directly, so the manager has to cope with values it didn't write.
 */
#include "Common/Errors.h"
#include "Dialogue/DialogueSignals.h"
#include "Inventory/IInventoryManager.h"
#include "Inventory/InventoryDialogueFunctions.h"
#include "Inventory/InventoryDsl.h"
#include "Inventory/InventorySignals.h"
#include "Inventory/InventoryUtilities.h"
#include "Journal/IJournalManager.h"
#include "KivoWorld/Fixture/WorldFixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(InventoryDsl, ItemPathsAreTrimmedAndLowered) {
    // Only the first equals sign splits a pair, and a repeated key keeps its last value, so
    // "a=1,a=b=c" gives a as "b=c". Parts without a key or a value are dropped, but a path without
    // an item gives nothing at all.
    const std::pair<const char*, std::optional<OwnedItemVariant>> cases[] = {
        {" Hat | Color = Red ", {{"hat", {{"color", "red"}}}}},
        {"hat|", {{"hat", {}}}},
        {"hat|color,=big,size=,,a=1,a=b=c", {{"hat", {{"a", "b=c"}}}}},
        {"PIÑA|Tamaño=PEQUEÑO", {{"piña", {{"tamaño", "pequeño"}}}}},
        {"|color=red", {}},
        {"  ", {}}};
    for (const auto& [path, variant] : cases) EXPECT_EQ(InventoryDsl::TryParseItemPath(path), variant) << path;
    // A comma separates items as well as descriptors. "size=big" joins the hat before it, while
    // the leading "color=red" has no item to join and stands alone.
    EXPECT_THAT(InventoryDsl::SplitItemPaths("color=red, hat|color=red,size=big,, scarf"),
                ElementsAre("color=red", "hat|color=red,size=big", "scarf"));
}

TEST(InventoryDsl, FallbackKeysGoFromTheMostSpecificToTheEmptyOne) {
    // The blank d is dropped, which leaves three descriptors and 2 * 2 * 2 = 8 subsets, larger
    // ones first and the keys in order within each.
    EXPECT_THAT(InventoryDsl::EnumerateDescriptorFallbackKeys({{"C", "3 "}, {"a", "X"}, {"b", "2"}, {"d", " "}}),
                ElementsAre("a=x,b=2,c=3", "a=x,b=2", "a=x,c=3", "b=2,c=3", "a=x", "b=2", "c=3", ""));
    OwnedItemVariant::DescriptorMap many;
    // Thirteen descriptors would give 8192 subsets, so only the full key and the empty one are
    // listed.
    for (int i = 0; i < 13; ++i) many[std::to_string(i)] = "x";
    EXPECT_THAT(InventoryDsl::EnumerateDescriptorFallbackKeys(many),
                ElementsAre(InventoryDsl::EncodeCanonicalDescriptorKey(many), ""));
}

// An empty list of values, as for size, accepts any value except one that would break the stored
// form, such as "a;b" with the separator between variants.
const InventoryItem Hat{"hat", {{"color", {"red", "blue"}}, {"size", {}}}}, Scarf{"scarf", {}};

TEST(InventoryUtilities, TheFirstBadDescriptorIsNamed) {
    const std::tuple<InventoryItem, OwnedItemVariant::DescriptorMap, const char*> cases[] = {
        {Hat, {{"COLOR", "Red"}, {"size", "any"}}, ""},
        {Hat, {{" ", "red"}}, "descriptor key is empty"},
        {Hat, {{"brim", "wide"}}, "unknown descriptor (brim)"},
        {Hat, {{"Color", "pink"}}, "invalid value (pink) for descriptor (color)"},
        {Hat, {{"size", "a;b"}}, "invalid value (a;b) for descriptor (size)"},
        {Hat, {{"Color", "red"}, {"color", "blue"}}, "duplicate descriptor (color)"},
        {Hat, {{"color", "red"}}, "missing descriptor (size)"},
        {Scarf, {{"color", "red"}}, "item does not accept descriptors"}};
    for (const auto& [item, descriptors, expected] : cases) {
        std::string error;
        // A colour alone is refused here for want of a size, whereas a grant below accepts it and
        // stores an empty size.
        const auto validated = InventoryUtilities::TryGetValidatedDescriptors(item, descriptors, error, true);
        EXPECT_EQ(error, expected);
        EXPECT_EQ(validated && validated->contains("color"), error.empty());
    }
}

struct InventoryTest : WorldFixture {
    InventoryTest() {
        Launch();
        InventoryBank::ItemMap items;
        for (const auto& item : {Hat, Scarf}) items.insert_or_assign(item.Key, item);
        // Replaces the known items after the launch, so only the hat and the scarf exist in these
        // tests.
        Get<InventoryBank>().Replace(items);
        Log.TakeErrors();
    }
    IInventoryManager& Inventory() const { return Get<IInventoryManager>(); }
    // Gives an empty text both for a missing entry and for one that holds no value.
    std::string Entry(const std::string& item) const {
        JournalText entry;
        return Get<IJournalManager>().TryGetString("$inventory__" + item, entry) ? entry.value_or("") : "";
    }
};

TEST_F(InventoryTest, AGrantReplacesWhatWasCarried) {
    const InventoryDialogueFunctions script(Inventory());
    EXPECT_FALSE(script.HasAnyItem());
    Publish(GrantItemDialogueSignal{"Hat | color=Red"});
    EXPECT_EQ(Entry("hat"), "color=red,size=");
    EXPECT_TRUE(script.HasItem("hat") && script.HasItemWith("hat", "color=RED") && script.HasAnyItem());
    // Descriptor values ignore case but the item's key doesn't. The size was left out of the
    // grant, so asking for a big hat fails.
    EXPECT_FALSE(script.HasItem("HAT") || script.HasItemWith("hat", "size=big"));

    Publish(GrantItemDialogueSignal{"hat|color=blue"});
    EXPECT_EQ(Entry("hat"), "color=blue,size=");
    Publish(GrantItemDialogueSignal{"scarf"});
    EXPECT_THAT(Inventory().GetAllOwnedVariants(), ElementsAre(OwnedItemVariant{"scarf", {}}));
    EXPECT_EQ(Inventory().ConsumeRecentlyAcquiredVariant().BaseKey, "scarf");
    // Taking the recent item clears the mark, and asking again without one is an error, so callers
    // check HasRecentlyAcquiredVariant first.
    EXPECT_THROW(Inventory().ConsumeRecentlyAcquiredVariant(), InvalidOperation);

    // The same again changes nothing, but is presented and reported again.
    auto& lists = Collect<InventoryListChangedSignal>();
    const auto& granted = Collect<ItemGrantedSignal>();
    lists.clear();
    Publish(GrantItemDialogueSignal{"scarf"});
    EXPECT_THAT(lists, IsEmpty());
    EXPECT_EQ(granted.size(), 1u);
    EXPECT_TRUE(Inventory().HasRecentlyAcquiredVariant());
    // Counts the red hat, the blue hat and the scarf twice, since the repeated grant is tracked
    // too.
    RunUntil([&] { return Host->TrackedAs("kivoworld_item_receive").size() == 4; });
}

TEST_F(InventoryTest, WhatCannotBeGrantedLeavesTheCarriedItem) {
    Inventory().GrantVariant("scarf", {});
    for (const char* path : {"shoe", "hat|color=pink", "|"}) Publish(GrantItemDialogueSignal{path});
    // Six bad paths give only five errors: the hat is a known item that just isn't carried, and
    // revoking it stays silent.
    for (const char* path : {"shoe", "hat", ""}) Publish(RevokeItemDialogueSignal{path});
    EXPECT_EQ(Entry("scarf"), "owned");
    EXPECT_THAT(
        Log.TakeErrors(),
        ElementsAre("Failed to grant variant for unknown item (shoe)",
                    "Failed to grant variant for item (hat): invalid value (pink) for descriptor (color)",
                    "grant_item received an unparseable item path ('|')", "Failed to revoke variant for unknown item (shoe)",
                    "revoke_item received an unparseable item path ('')"));
}

TEST_F(InventoryTest, ScriptsMayWriteTheEntriesThemselves) {
    const auto& revoked = Collect<ItemRevokedSignal>();
    // A semicolon separates two variants of one item, so this entry counts as two hats.
    Get<IJournalManager>().SetValue("$inventory__hat", "color=red,size=;color=blue,size=");
    Get<IJournalManager>().SetValue("$inventory__scarf", "yes");
    EXPECT_EQ(Inventory().OwnedVariantCount(), 3);

    // The hand-written "yes" counts as owned but can't be revoked, so the scarf is still there in
    // the checks below.
    EXPECT_FALSE(Inventory().RevokeVariant("scarf", {}));
    Publish(RevokeItemDialogueSignal{"hat|color=blue"});
    EXPECT_EQ(Entry("hat"), "color=red,size=");
    // Without descriptors the call removes the remaining red hat. With the blue one that makes the
    // two revocations reported.
    EXPECT_TRUE(Inventory().RevokeVariant("hat", {}));
    EXPECT_EQ(Inventory().OwnedVariantCount(), 1);
    EXPECT_EQ(revoked.size(), 2u);

    // Items the bank doesn't know are left out of the count, but their journal entries are kept.
    Get<InventoryBank>().Replace({});
    EXPECT_EQ(Inventory().OwnedVariantCount(), 0);
    EXPECT_EQ(Entry("scarf"), "yes");
}

}  // namespace
