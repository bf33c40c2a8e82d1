#include "Talk/TalkCommand.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::HasSubstr;

TEST(TalkCommand, ConversationsOfOneRunKnowOfEachOther) {
    testing::internal::CaptureStdout();
    EXPECT_EQ(RunTalkCommand({"bramwell", "mirra", "sollo", "kivo", "--choices", "1,2,1,1,1,1,2,2"}), 0);
    const auto output = testing::internal::GetCapturedStdout();
    EXPECT_THAT(output, HasSubstr("\nBramwell: ¡Hola! Soy Bramwell."));
    EXPECT_THAT(output, HasSubstr("\nMirra: ¡Qué bien huele! ¿Es el pan de Bramwell?"));
    EXPECT_THAT(output, HasSubstr("[$flower = given]"));
    EXPECT_THAT(output, HasSubstr("\nKivo: ¡Hoy el pueblo está más contento gracias a ti!"));
}

TEST(TalkCommand, WrongArgumentsAreRefused) {
    EXPECT_EQ(RunTalkCommand({"nobody"}), 2);
    EXPECT_EQ(RunTalkCommand({"kivo", "--choices", "9"}), 1);
}

}  // namespace
