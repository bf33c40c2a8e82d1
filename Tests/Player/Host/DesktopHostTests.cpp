#include "Core/Application/SampleActivity.h"
#include "Host/DesktopHost.h"
#include "Host/HostOptions.h"
#include "Host/HostResponder.h"
#include "Host/HostedActivity.h"
#include "Loop/Loop.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

TEST(HostOptionsTests, AreReadInAnyOrder) {
    const auto options =
        HostOptions::Parse({"--picture", "3:b.png", "--headless", "chess", "--picture", "0.5:a.png", "--seconds", "4",
                            "--payload", R"({"startupId": "7"})", "-kivo.assetCacheDirectory", "/tmp/bundles"});
    EXPECT_EQ(options.Activity, "chess");
    EXPECT_TRUE(options.IsHeadless);
    EXPECT_EQ(options.Seconds, 4);
    EXPECT_EQ(options.Payload["startupId"].Text(), "7");
    EXPECT_EQ(options.Pictures.front().File, "a.png");
    EXPECT_THAT(options.ModuleArguments, ElementsAre("-kivo.assetCacheDirectory", "/tmp/bundles"));
}

TEST(HostOptionsTests, MistakesAreExplained) {
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--seconds"}, "--seconds wants a value"},   {{"--seconds", "soon"}, "wants seconds, not \"soon\""},
        {{"--payload", "{"}, "--payload isn't JSON"}, {{"--picture", "now.png"}, "--picture wants S:FILE.png"},
        {{"--loud"}, "There is no option --loud"},
    };
    for (const auto& [arguments, message] : cases) {
        try {
            HostOptions::Parse(arguments);
            ADD_FAILURE() << message;
        } catch (const std::invalid_argument& error) { EXPECT_THAT(error.what(), HasSubstr(message)); }
    }
}

struct AgreeingResponder final : DefaultMockResponder {
    std::string OnMessageSync(const std::string&) override { return "agreed"; }
};

TEST(HostResponderTests, WritesEachCallOnOneLineAndKnowsWhenToEnd) {
    Loop loop;
    Clocks& clocks = loop.Time();
    const auto responder = MakeAlone<HostResponder>(clocks, MakeAlone<AgreeingResponder>());
    clocks.LongestFrame = 10;
    clocks.Advance(5);
    testing::internal::CaptureStdout();
    responder->OnEngioWillEnterActivity();
    responder->OnEngioDidEnterActivity();
    clocks.Advance(1.5);
    EXPECT_EQ(responder->SendMessageSync(std::string(R"({"type":"ChessActivityMessage.BoardTapped"})")), "agreed");
    EXPECT_FALSE(responder->IsExitWanted());
    responder->SendMessageAsync(std::string(R"({"type":"EngioActivityMessage.Aborted"})")).Forget();
    EXPECT_TRUE(responder->IsExitWanted());
    responder->OnEngioDidExitActivity();
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "{\"at\":0.0,\"call\":\"onEngioWillEnterActivity\",\"arguments\":[]}\n"
              "{\"at\":0.0,\"call\":\"onEngioDidEnterActivity\",\"arguments\":[]}\n"
              "{\"at\":1.5,\"call\":\"sendMessageSync\",\"arguments\":[{\"type\":\"ChessActivityMessage.BoardTapped\"}]}\n"
              "{\"at\":1.5,\"call\":\"sendMessageAsync\",\"arguments\":[{\"type\":\"EngioActivityMessage.Aborted\"}]}\n"
              "{\"at\":1.5,\"call\":\"onSceneDidUnload\",\"arguments\":[]}\n");
}

TEST(DesktopHostTests, PlaysAnActivityFromStartToEnd) {
    const SampleFiles files;
    files.Write("input.jsonl", R"({"at": 0.3, "key": "f4"}
                                  {"at": 0.4, "key": "f4"}
                                  {"at": 0.5, "key": "f1"})");
    HostOptions options;
    options.IsHeadless = true;
    options.Seconds = 2;
    options.InputFile = files.Path + "/input.jsonl";
    options.Pictures = {{0.2, files.Path + "/light.png"}, {1, files.Path + "/dark.png"}};
    const HostedActivity garden{"garden", "GardenActivity",
                                [](Engine& engine) { AddSampleComponents(engine.Get<ComponentTypes>()); },
                                [](const Json&) -> std::shared_ptr<IMockResponder> { return MakeAlone<AgreeingResponder>(); }};
    testing::internal::CaptureStdout();
    EXPECT_EQ(DesktopHost(options, garden, files.Path).Run(), 0);
    const std::string calls = testing::internal::GetCapturedStdout();
    std::size_t place = 0;
    for (const char* call :
         {"onEngioInitialize", "onEngioWillEnterActivity", "onEngioDidLoadActivity", "onEngioDidEnterActivity"}) {
        place = calls.find(call, place);
        EXPECT_NE(place, calls.npos) << call << " is missing or comes too early in\n" << calls;
    }
    const Picture light = Picture::Load(files.Path + "/light.png"), dark = Picture::Load(files.Path + "/dark.png");
    EXPECT_GT(light.At(0, 0) & 0xff, 200u);
    EXPECT_LT(dark.At(0, 0) & 0xff, 50u);
}

}  // namespace
