/*
 * Lets a test host publish service maps and checks, through the header the provider writes, how
 * they end up in the repo.
 */
#include "Loop/Loop.h"
#include "NativeDebug/NativeDebugService.h"
#include "ServiceMap/ServiceMappingProvider.h"
#include "ServiceMap/ServiceMappingRepo.h"
#include "Support/KeptLog.h"
#include "Web/WebHeaders.h"

#include <gtest/gtest.h>

namespace {

struct HostConfig final : INativeDebugService {
    const NativeToEngioDebugConfig& Config() const override { return *Changed.Latest(); }
    ISubscriber<NativeToEngioDebugConfig>& OnDebugConfigChanged() override { return Changed; }
    // Starts with an empty configuration, so Config has something to return before the first
    // Publish.
    BufferedStream<NativeToEngioDebugConfig> Changed{NativeToEngioDebugConfig()};
};

TEST(ServiceMappingTests, TheHostsMapReplacesWhatTheHostSetBefore) {
    KeptLog log;
    Loop loop;
    HostConfig host;
    ServiceMappingRepo repo;
    ServiceMappingProvider provider(repo, host);
    provider.Initialize();
    const auto header = [&] {
        // Fresh headers every time, so nothing from an earlier call is left.
        WebHeaders headers;
        provider.Apply(headers);
        return std::string(headers["x-korvalin-service-map"]);
    };
    EXPECT_EQ(header(), "");
    repo.AddMapping("own", "1");
    host.Changed.Publish({{{"a", "1"}, {"b", "1"}}});
    EXPECT_EQ(header(), "own=1;a=1;b=1");
    log.TakeAll();
    host.Changed.Publish({{{"b", "2"}}});
    // The second map drops a and changes b; own stays, since it didn't come from the host.
    EXPECT_EQ(header(), "own=1;b=2");
    EXPECT_EQ(log.TakeAll(), (std::vector<std::string>{"ServiceMappingRepo: Added: b = 2", "ServiceMappingRepo: Removed: a"}));
    repo.RemoveMapping("gone");
    // Logged although nothing had that name.
    EXPECT_EQ(log.TakeAll(), std::vector<std::string>{"ServiceMappingRepo: Removed: gone"});
}

}  // namespace
