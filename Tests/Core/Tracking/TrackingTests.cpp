/*
 * Tracks events through a bridge and records what the host hears. The host notes each event as its
 * name and printed properties, with no engine step needed in between.
 */
#include "Core/MockHost/MockHost.h"
#include "Tracking/TrackingEvent.h"
#include "Tracking/TrackingService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

struct GardenEvent final : TrackingEventBase<GardenEvent> {
    explicit GardenEvent(std::string name = "garden_watered") : Title(std::move(name)) {}
    std::string Name() const override { return Title; }
    std::string Title;
};

struct TrackingHost final : DefaultMockResponder {
    Task<> OnTrack(std::string name, Json properties) override {
        Tracked.push_back(name + " " + properties.Print());
        co_return;
    }
    std::vector<std::string> Tracked;
};

TEST(Tracking, EventsReachTheHostWithoutWhatHasNoValue) {
    MockHost<TrackingHost> host;
    TrackingService service(*host.Bridge);
    service.Track(GardenEvent());
    // Has no name and doesn't reach the host, which hears just two of the three events.
    service.Track(GardenEvent(""));
    service.Track(GardenEvent()
                      .WithProperty("litres", std::optional<int>())
                      .WithProperty("zero", std::optional(0))
                      .WithProperty("name", std::optional<std::string>())
                      .WithProperty("empty", "")
                      .WithProperty("ratio", 0.5)
                      .WithProperty("zero", 1)
                      .WithProperty("plants", std::vector<std::string>{"fern", "rose"}));
    // Properties without a value are left out, but an empty string stays. The second zero replaces
    // the value of the first and keeps its place in front.
    EXPECT_THAT(host.Responder->Tracked,
                testing::ElementsAre("garden_watered {}",
                                     R"(garden_watered {"zero":1,"empty":"","ratio":0.5,"plants":["fern","rose"]})"));
}
