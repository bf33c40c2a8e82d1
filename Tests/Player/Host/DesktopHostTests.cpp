/*
 * The desktop host is tested from the outside in: its options, its folders, headless runs of a
 * script, and activities that are started, left and followed by others. HostRunTests passes
 * arguments as from the command line and collects each JSON line that the run reports, while the
 * later tests steer a Playthrough and look into its services.
 */
#include "DebugPanel/DebugPanel.h"
#include "Display/Display.h"
#include "Display/Texture.h"
#include "Environment/HostPlatform.h"
#include "Input/Clipboard.h"
#include "Player/Playthrough.h"
#include "Script/HostRun.h"
#include "Support/TemporaryFolder.h"

#include <sstream>

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

TEST(HostOptionsTests, AreReadInAnyOrder) {
    // The picture's time and file are split at the colon. An argument with a single dash isn't the
    // host's own: it is handed on to the module together with its value.
    const auto options =
        HostOptions::Parse({"--picture", "3:b.png", "--headless", "chess", "--seconds", "4", "--size", "360x640", "--safe-top",
                            "30", "--payload", R"({"fen": "7"})", "-kivo.assetCacheDirectory", "/tmp/bundles"});
    EXPECT_EQ(options.Activity, "chess");
    EXPECT_TRUE(options.IsHeadless);
    EXPECT_EQ(options.Seconds, 4);
    EXPECT_EQ(options.Size, glm::ivec2(360, 640));
    EXPECT_EQ(options.SafeInsets.Top, 30);
    EXPECT_EQ(options.Payload["fen"].Text(), "7");
    EXPECT_EQ(options.Pictures.front().File, "b.png");
    EXPECT_THAT(options.ModuleArguments, ElementsAre("-kivo.assetCacheDirectory", "/tmp/bundles"));
}

TEST(HostOptionsTests, MistakesAreExplained) {
    // The size "0x100" is well formed, with a width of 0 and a height of 100, and fails by its
    // range.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--seconds"}, "--seconds wants a value"},
        {{"--seconds", "soon"}, "wants seconds, not \"soon\""},
        {{"--payload", "{"}, "--payload isn't JSON"},
        {{"--picture", "now.png"}, "--picture wants S:FILE.png"},
        {{"--size", "0x100"}, "--size wants sides of 16 to"},
        {{"--from", "old"}, "--from wants new or regular or veteran"},
        {{"--loud"}, "There is no option --loud"},
        {{"checkers"}, "There is no activity \"checkers\""},
    };
    for (const auto& [arguments, message] : cases)
        EXPECT_THAT([&] { HostOptions::Parse(arguments); }, testing::ThrowsMessage<std::invalid_argument>(HasSubstr(message)));
}

TEST(HostFoldersTests, OnlyTheFolderOfDataOutlastsARunFromPreparedProgress) {
    const TemporaryFolder data;
    // The folders live until the end of this statement, so the next line sees what their cleanup
    // has left.
    EXPECT_EQ(HostFolders(HostOptions::Parse({"--from", "regular", "--data", data.Path})).Data, data.Path + "/data");
    EXPECT_TRUE(std::filesystem::exists(data.Path));
    for (const std::vector<std::string>& arguments : {std::vector<std::string>{"--headless"}, {"--from", "new"}}) {
        // The path is copied out of folders that are gone by the next line. Without a folder of
        // data nothing of them may remain, not even the parent.
        const auto cache = HostFolders(HostOptions::Parse(arguments)).Cache;
        EXPECT_FALSE(std::filesystem::exists(cache.parent_path())) << cache;
    }
}

// A headless run as from the command line.
struct HostRunTests : testing::Test {
    // Returns the run's exit code. The script is offered both as a file and as the standard input,
    // and the arguments decide which of them is read.
    int Run(std::vector<std::string> arguments, const std::string& script) {
        Files.Write("script.jsonl", script);
        // The defaults go in front, so a test's own options come later and win, as "--input -"
        // does below.
        arguments.insert(arguments.begin(), {"--headless", "--size", "135x270", "--input", Files.Path + "/script.jsonl"});
        std::istringstream input(script);
        return HostRun(HostOptions::Parse(arguments), input, [this](const Json& line) { Lines.push_back(line); }).Play();
    }

    TemporaryFolder Files;
    std::vector<Json> Lines;
};

TEST_F(HostRunTests, PlaysTimedLinesAlsoWhilePausedAndEndsOnTime) {
    const std::string light = Files.Path + "/light.png", dark = Files.Path + "/dark.png";
    // Neither the lines nor the pictures are given in the order of their times. The f1 at 0.5 s
    // lies between the light picture at 0.2 s and the dark one at 1 s, so each shows another
    // theme.
    EXPECT_EQ(Run({"chess", "--seconds", "2", "--picture", "1:" + dark, "--picture", "0.2:" + light},
                  R"({"at": 0.5, "key": "f1"}
                     {"at": 0.3, "key": "f4"}
                     {"at": 0.4, "key": "f4"}

                     {"at": 1.9, "look": true}
                     {"at": 2.1, "look": true})"),
              0);
    // The lowest byte is one colour channel of the corner pixel, enough to tell a light background
    // from a dark one.
    EXPECT_GT(Picture::Load(light).At(0, 0) & 0xff, 200u);
    EXPECT_LT(Picture::Load(dark).At(0, 0) & 0xff, 50u);
    EXPECT_EQ(Lines.front().Print(), R"({"at":0.0,"call":"onEngioInitialize","arguments":[]})");
    // The run ends after 2 s, so the look at 2.1 s is never played.
    EXPECT_EQ(Lines.back()["at"].Number(), 1.9);
}

TEST_F(HostRunTests, ALineThatCannotBePlayedEndsTheRunWithALook) {
    // The second line starts after 0.5 s and may take one more, so it fails at about 1.5 s. The
    // third isn't played: the look checked below is part of the report of the failure.
    EXPECT_EQ(Run({"chess"}, R"({"wait": 0.5}
                                {"tap": "Resign", "within": 1}
                                {"look": true})"),
              1);
    EXPECT_EQ(Lines.back()["failed"]["line"].Integer(), 2);
    EXPECT_NEAR(Lines.back()["at"].Number(), 1.5, 0.1);
    EXPECT_EQ(Lines.back()["look"]["scene"].Text(), "Chess");
}

TEST_F(HostRunTests, FromStandardInputItGoesOn) {
    // From the standard input a bad line is reported and the next one is played, so both failures
    // leave the exit code at 0. With "within" at 0 the text must be there at once.
    EXPECT_EQ(Run({"chess", "--input", "-"}, R"(nonsense
                                                {"until": "Resign", "within": 0}
                                                {"tap": "Dismiss"}
                                                {"until": "onSceneDidUnload"})"),
              0);
    EXPECT_EQ(std::ranges::count_if(Lines, [](const Json& line) { return line["failed"].HasValue(); }), 2);
    EXPECT_EQ(Lines.back()["call"].Text(), "onSceneDidUnload");
}

TEST_F(HostRunTests, AMistakeInAFileNamesItsLineBeforeAnythingIsPlayed) {
    for (const std::string line : {"tap", R"({"at": 1})", R"({"tap": [0]})", R"({"tapp": "Dismiss"})", R"({"drag": "e2"})",
                                   R"({"tap": "e2", "wait": 1})", R"({"at": 1, "tap": "e2"})", R"({"host": "explode"})"})
        EXPECT_THAT([&] { Run({"chess"}, "{\"wait\": 1}\n" + line); },
                    testing::ThrowsMessage<std::runtime_error>(HasSubstr("script.jsonl:2: ")))
            << line;
    // The good line's wait isn't begun either: the script is read to its end first.
    for (const Json& line : Lines) EXPECT_EQ(line["call"].Text(), "onEngioInitialize");
}

TEST(DesktopHostTests, OffersTheActivitiesOnceOneHasEnded) {
    Playthrough game("chess --platform iphone");
    EXPECT_TRUE(game.Service<HostPlatform>().IsIPhone());
    game.Tap("Dismiss");
    game.Until("What next?");
    // The exact list also shows that nothing of the chess scene can still be touched.
    EXPECT_THAT(game.Touchable(), ElementsAre("choose-world", "choose-chess", "choose-chest"));
    game.Tap("Reward chest");
    game.Until("Tap your chest!");
    EXPECT_THAT(game.Texts(), testing::Not(testing::Contains("What next?")));
}

TEST(DesktopHostTests, TheChestStartsInTheHostsTheme) {
    // Adds up the three colour channels of the corner pixel, from 0 to 765, and leaves out the
    // fourth byte.
    const auto brightness = [](const std::string& options) {
        Playthrough game(options);
        game.Wait(0.5);
        const auto pixel = game.Service<Display>().TakePicture().At(0, 0);
        return (pixel & 0xff) + (pixel >> 8 & 0xff) + (pixel >> 16 & 0xff);
    };
    EXPECT_LT(brightness("chest --dark"), brightness("chest"));
}

TEST(DesktopHostTests, AChestThatIsLeftWhileItOpensEndsOnlyItself) {
    Playthrough player("chest");
    // Four taps in the middle set the chest opening, and chess is asked for before that has
    // finished.
    for (int tap = 0; tap < 4; ++tap) player.Play(R"({"tap": [0.5, 0.5]})");
    player.Play(R"({"host": "chess"})");
    player.Wait(1);
    // The chest has to report its end exactly once, and that end may not close the chess scene
    // that has taken its place.
    EXPECT_EQ(player.Calls("onSessionCompleted").size(), 1u);
    EXPECT_EQ(player.Look()["scene"], Json("Chess"));
}

TEST(DesktopHostTests, TheDebugPanelCopiesTheMessagesOfAChessGame) {
    Playthrough game("chess");
    game.Play(R"({"wait": 1})");
    game.Play(R"({"tap": "e2"})");
    game.Play(R"({"tap": "e4"})");
    game.Play(R"({"wait": 0.5})");
    // The action is found by its name and run directly, so the panel needn't be open.
    for (DebugOptionContainer* container : game.Service<DebugPanel>().Containers())
        for (const DebugAction& action : container->Actions())
            if (action.Name == "CopyMessagesLog") action.Run();
    // A learner's move goes out and the start comes in, so the copied log must show both
    // directions.
    EXPECT_THAT(game.Service<Clipboard>().Text(),
                testing::AllOf(testing::HasSubstr("▶ Incoming | "), testing::HasSubstr("◀ Outgoing | ")));
}

TEST(DesktopHostTests, F12OpensAndClosesTheDebugPanel) {
    Playthrough game("chess");
    // The first press must open the panel and the second close it.
    for (const bool isOpen : {true, false}) {
        game.Play(R"({"key": "f12"})");
        EXPECT_EQ(game.Service<DebugPanel>().IsVisible(), isOpen);
    }
}

}  // namespace
