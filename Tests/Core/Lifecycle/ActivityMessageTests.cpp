/*
 * Checks how activity messages on the bridge reach typed handlers and how their payloads become
 * records. A filter belongs to one enum: a message called "GardenMessage.Water" goes to the
 * handlers subscribed for that value, each getting the payload converted to its own type. The
 * stream remembers the latest message of each type for those who subscribe later. The last test
 * looks at the payload alone, with its fallbacks and errors.
 */
#include "Core/MockHost/MockHost.h"
#include "Lifecycle/ActivityMessageFilter.h"
#include "Lifecycle/LifecyclePayload.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

enum class GardenMessage { Water = 3, Rain = 1 };
struct GardenFilter final : ActivityMessageFilter<GardenMessage> {
    using ActivityMessageFilter::ActivityMessageFilter;
};
struct Water {
    int Litres = 0;
};
struct Nothing {};

}  // namespace

TEST(ActivityMessageFilter, HandlersGetTheMessagesOfTheirTypeOnly) {
    MockHost host;
    EngioBridge& bridge = *host.Bridge;
    GardenFilter filter(bridge);
    std::vector<std::string> seen;
    filter.Subscribe<Water>(bridge, GardenMessage::Water,
                            [&](const Water& water) { seen.push_back("water " + std::to_string(water.Litres)); });
    // Without a type the handler gets the raw JSON, so it also hears payloads that don't fit
    // Water.
    filter.Subscribe(bridge, GardenMessage::Water, [&](const Json& json) { seen.push_back(json.Print()); });
    filter.Subscribe<Nothing>(bridge, GardenMessage::Rain, [&](const Nothing&) { seen.push_back("rain"); });

    bridge.OnActivity.Publish({"GardenMessage.Water", Json::Object{{"litres", 2}}});
    // Names are matched by case: "water" is no value of the enum, so 3 reaches nobody.
    bridge.OnActivity.Publish({"GardenMessage.water", Json::Object{{"litres", 3}}});
    bridge.OnActivity.Publish({"GardenMessage.Water", Json::Object{{"litres", "many"}}});  // only the first handler drops it
    bridge.OnActivity.Publish({"GardenMessage.Rain", Json()});
    EXPECT_THAT(seen, ElementsAre("water 2", "{\"litres\":2}", "{\"litres\":\"many\"}", "rain"));

    filter.Dispose();
    bridge.OnActivity.Publish({"GardenMessage.Rain", Json()});
    EXPECT_EQ(seen.size(), 4);
    EXPECT_THROW(filter.Subscribe(bridge, GardenMessage::Rain, [](const Json&) {}), std::logic_error);
}

TEST(ActivityMessageFilter, WhoComesLateHearsTheLatestOfEachTypeInOrder) {
    MockHost host;
    auto& stream = host.Bridge->OnActivity;
    // The order is Water 1, Rain, Water 2. The second Water replaces the first and moves behind
    // Rain, so the stream now holds Rain, then Water 2.
    for (const int litres : {1, 2}) {
        stream.Publish({"GardenMessage.Water", Json::Object{{"litres", litres}}});
        if (litres == 1) stream.Publish({"GardenMessage.Rain", Json()});
    }
    GardenFilter filter(*host.Bridge);
    std::vector<std::string> seen;
    const auto listen = [&] {
        // Both handlers are passed in one call so that they share one replay in the stream's
        // order. Subscribed one by one, Water would be replayed before Rain.
        filter.Subscribe(*host.Bridge,
                         {GardenFilter::To<Water>(GardenMessage::Water,
                                                  [&](const Water& water) { seen.push_back(std::to_string(water.Litres)); }),
                          GardenFilter::To<Nothing>(GardenMessage::Rain, [&](const Nothing&) {
                              seen.push_back("rain");
                              // This publishes during the replay. Water 3 takes the place of the
                              // waiting Water 2, which is never heard, and the size check keeps it
                              // to a single time.
                              if (seen.size() == 1) stream.Publish({"GardenMessage.Water", Json::Object{{"litres", 3}}});
                          })});
    };
    listen();
    EXPECT_THAT(seen, ElementsAre("rain", "3")) << "what comes meanwhile isn't overtaken by what it replaces";
    stream.ForgetAll();
    listen();
    // With the stream emptied, a new subscription has nothing to replay.
    EXPECT_EQ(seen.size(), 2);
}

TEST(ActivityMessageFilter, NamesOnceWhatAHostHasMisspelt) {
    const KeptLog log;
    MockHost host;
    GardenFilter filter(*host.Bridge);
    filter.Subscribe<Water>(*host.Bridge, GardenMessage::Water, [](const Water& water) { EXPECT_EQ(water.Litres, 2); });
    for (int time = 0; time < 2; ++time)
        host.Bridge->OnActivity.Publish({"GardenMessage.Water", Json::Object{{"litres", 2}, {"wram", true}}});
    // The unknown member doesn't stop the message from being delivered, and the second message
    // with the same misspelling adds no further warning.
    EXPECT_THAT(log.Messages(LogLevel::Warning), ElementsAre(HasSubstr("isn't known: wram")));
}

TEST(LifecyclePayload, ConvertsOnceAndFallsBackToDefaults) {
    const LifecyclePayload payload(Json::Object{{"litres", 4}});
    EXPECT_EQ(payload.As<Water>().Litres, 4);
    // The same address twice shows that the converted record is kept in the payload and not made
    // anew.
    EXPECT_EQ(&payload.As<Water>(), &payload.As<Water>());
    EXPECT_EQ(payload.As<Json>()["litres"], Json(4));
    // Text is parsed as JSON, and "Litres" finds the same field as "litres".
    EXPECT_EQ(LifecyclePayload("{\"Litres\":5}").As<Water>().Litres, 5);
    EXPECT_EQ(LifecyclePayload("{\"litres\":").As<Water>().Litres, 0);
    // Text that isn't JSON can still be had as a plain string.
    EXPECT_EQ(LifecyclePayload("Kivo").As<std::string>(), "Kivo");
    EXPECT_EQ(LifecyclePayload(Json::List{1}).As<Water>().Litres, 0);
    EXPECT_EQ(LifecyclePayload().As<Water>().Litres, 0);
    // Broken text, a list or no payload at all give a default record, but an object with a member
    // of the wrong type throws.
    EXPECT_THROW(LifecyclePayload(Json::Object{{"litres", "many"}}).As<Water>(), JsonError);
}
