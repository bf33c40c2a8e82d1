/*
 * Runs the talk command in-process with a command line's words and checks its exit code and what
 * it prints. One list of choices is spent across all the named conversations, and quest state set
 * in one carries over to the next.
 */
#include "Storage/Files.h"
#include "Talk/TalkCommand.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::HasSubstr;

TEST(TalkCommand, ConversationsOfOneRunKnowOfEachOther) {
    testing::internal::CaptureStdout();
    EXPECT_EQ(RunTalkCommand({"bramwell", "mirra", "bramwell", "sollo", "--choices", "1,2,1,1,1,1,1,2"}), 0);
    const auto output = testing::internal::GetCapturedStdout();
    EXPECT_THAT(output, HasSubstr("\nBramwell: ¡Hola! Soy Bramwell, el panadero."));
    EXPECT_THAT(output, HasSubstr("\nMirra: ¡Qué bien huele! ¿Es el pan de Bramwell?"));
    EXPECT_THAT(output, HasSubstr("<<complete_quest bread_for_mirra full>>"));
    EXPECT_THAT(output, HasSubstr("[$quest_state__bread_for_mirra = 3]"));
    EXPECT_THAT(output, HasSubstr("\nSollo: Tengo una canción nueva."));
}

TEST(TalkCommand, ANodeWithoutAvailableOptionsEnds) {
    const auto day = std::filesystem::temp_directory_path() / ("talk-" + std::to_string(::getpid()));
    // The only option has a condition that is never true, so the choice of 1 cannot be taken. The
    // command still ends with 0.
    WriteFile(day / "Platform/Stuck.narrel", "[stuck]\n\n> Hola <<if false>>\n");
    testing::internal::CaptureStdout();
    EXPECT_EQ(RunTalkCommand({"stuck", "--day", day, "--choices", "1"}), 0);
    EXPECT_THAT(testing::internal::GetCapturedStdout(), HasSubstr("None of the options is available"));
    std::filesystem::remove_all(day);
}

TEST(TalkCommand, WrongArgumentsAreRefused) {
    EXPECT_EQ(RunTalkCommand({"nobody"}), 2);
    // A name nobody has gives 2, a choice beyond the offered options gives 1.
    EXPECT_EQ(RunTalkCommand({"kivo", "--choices", "9"}), 1);
}

}  // namespace
