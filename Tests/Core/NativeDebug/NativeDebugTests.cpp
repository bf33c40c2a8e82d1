/*
 * Switches the debug menu on and off in the environment and checks when the service asks the host
 * for its configuration and what subscribers get.
 */
#include "Core/MockHost/MockHost.h"
#include "Environment/EnvironmentService.h"
#include "NativeDebug/NativeDebugService.h"
#include "Storage/Folders.h"

#include <gtest/gtest.h>

namespace {

struct MappingHost final : DefaultMockResponder {
    NativeToEngioDebugConfig GetDebugConfig() override {
        NativeToEngioDebugConfig config;
        // The first answer has one mapping, the second two, so a size tells which answer it came
        // from.
        for (int i = 0; i <= Asked; ++i) config.ServiceMapping[std::to_string(i)] = "staging";
        ++Asked;
        return config;
    }
    int Asked = 0;
};

}  // namespace

TEST(NativeDebug, TheHostIsAskedWheneverTheDebugMenuIsOn) {
    MockHost<MappingHost> host;
    EnvironmentService environment(Folders{}, nullptr);
    const auto service = MakeAlone<NativeDebugService>(environment, *host.Bridge);
    service->Initialize();
    std::vector<std::size_t> sizes;
    service->OnDebugConfigChanged().Subscribe(*service,
                                              [&](const auto& config) { sizes.push_back(config.ServiceMapping.size()); });
    for (const bool isOn : {true, true, false}) environment.SetConfig({{}, isOn});
    // The leading 0 comes with the subscription; being switched on again asks again, and switching
    // off gives an empty map without asking.
    EXPECT_EQ(sizes, (std::vector<std::size_t>{0, 1, 2, 0}));
    EXPECT_EQ(host.Responder->Asked, 2);
}
