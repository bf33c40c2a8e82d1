/*
 * Checks how a collection gathers the locators below it by key, with a square as the collection
 * and named spots as its children.
 */
#include "Locators/AbstractLocatorCollection.h"
#include "Runtime/Engine.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

struct Spot final : AbstractLocator {
    explicit Spot(std::string name) : Name(std::move(name)) {}
    std::string Name;
    std::string Key() const override { return Name; }
};
struct Spots final : AbstractLocatorCollection<Spot> {};

TEST(Locators, AreFoundOnceByTheirKeys) {
    Engine engine;
    KeptLog log;
    auto& square = engine.Get<Scenes>().Create("Square");
    auto& spots = square.Add<Spots>();
    const auto add = [&](const char* name, const char* key) -> Spot& {
        auto& object = engine.Get<Scenes>().Create(name);
        object.SetParent(&square);
        return object.Add<Spot>(key);
    };
    auto& bench = add("Bench", "bench");
    add("Tree", "");
    add("Other bench", "bench");
    // The first locator with a key keeps it. The empty key and the second "bench" are logged and
    // left out, so one of three remains.
    EXPECT_EQ(spots.Locators().size(), 1u);
    EXPECT_EQ(spots.Locators().at("bench"), Ref<Spot>(bench));
    EXPECT_THAT(log.TakeErrors(),
                testing::ElementsAre("Locator 'Tree' on 'Square' has an empty key and will be ignored",
                                     "Duplicate locator key 'bench' found on 'Other bench' in collection 'Square'"));
    // The children were gathered at the first look, so a locator added later is not found.
    add("Late", "late");
    EXPECT_EQ(spots.Locators().size(), 1u);
}

}  // namespace
