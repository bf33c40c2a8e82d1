/*
 * Sends records through the log channels and compares what two outputs receive: a console output
 * that renders lines of text, and one that keeps the records as they are. The fixture adds both
 * before a test and removes them afterwards. The tests cover channel prefixes, stack traces,
 * failures nobody awaited and the rendering of Markdown.
 */
#include "Logging/ConsoleLogOutput.h"
#include "Logging/Failure.h"
#include "Logging/Log.h"
#include "Logging/LoggerManager.h"
#include "Loop/Loop.h"
#include "Support/ExpectedFailures.h"
#include "Tasks/Task.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::MatchesRegex;
using testing::StartsWith;

namespace {

struct KeptRecords : ILogOutput {
    void Process(const LogRecord& record) override { Records.push_back(record); }
    std::vector<LogRecord> Records;
};

struct LoggingTest : testing::Test {
    LoggingTest() {
        LogOutputs::Add(Console);
        LogOutputs::Add(Kept);
    }
    ~LoggingTest() override {
        // The outputs are registered outside the fixture, so without this they would go on
        // receiving records after the test that owns them.
        LogOutputs::Remove(*Console);
        LogOutputs::Remove(*Kept);
    }

    // Declared before Console, whose callback writes here, so it is destroyed after it.
    std::vector<std::pair<ConsoleLineType, std::string>> Lines;
    std::shared_ptr<ConsoleLogOutput> Console = std::make_shared<ConsoleLogOutput>(
        [this](ConsoleLineType type, const std::string& line) { Lines.emplace_back(type, line); });
    std::shared_ptr<KeptRecords> Kept = std::make_shared<KeptRecords>();
};

struct LostGem : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace

TEST_F(LoggingTest, ConsoleLinesCarryTheChannelButForTheDefaultOne) {
    Log::Default().Info("plain");
    Log::CommunicationBridge().Warning("late" + Fenced("{}"));
    EXPECT_EQ(Lines[0], std::pair(ConsoleLineType::Log, std::string("plain")));
    EXPECT_EQ(Lines[1].first, ConsoleLineType::Warning);
    EXPECT_THAT(Lines[1].second, MatchesRegex("\\[<color=#[0-9a-f]{6}>CommBridge</color>\\] late\n```\n\\{\\}\n```"));
    // A channel made anew with the same name has the same color.
    EXPECT_EQ(LoggerChannel("CommBridge").Color(), Log::CommunicationBridge().Color());
}

TEST_F(LoggingTest, SevereRecordsHaveAStackTrace) {
    Log::Default().Warning("fine");
    Log::Default().Error("wrong");
    Log::Default().Exception(std::make_exception_ptr(LostGem("gem 7")));
    // A trace that is passed in is used as it stands, and the console puts it on the line below
    // the message.
    Log::Default().Write(LogLevel::Assert, "told", "my trace");
    ASSERT_EQ(Kept->Records.size(), 4);
    EXPECT_EQ(Kept->Records[0].StackTrace, "");
    EXPECT_THAT(Kept->Records[1].StackTrace, StartsWith("  at LoggingTest_SevereRecordsHaveAStackTrace_Test::TestBody()\n"));
    EXPECT_EQ(Kept->Records[2].Level, LogLevel::Exception);
    EXPECT_EQ(Kept->Records[2].Message, "gem 7");
    EXPECT_EQ(Lines[3], std::pair(ConsoleLineType::Assert, std::string("told\nmy trace")));
    EXPECT_EQ(Failure(std::make_exception_ptr(LostGem(""))).Type, "LostGem");
}

TEST_F(LoggingTest, FailuresThatNobodyAwaitedAreLogged) {
    ExpectedFailures failures;
    Loop loop;
    const LoggerManager manager(loop);
    [](this auto) -> Task<> {
        // This doesn't suspend, so the exception is thrown without any step of the loop.
        co_await std::suspend_never();
        throw LostGem("nobody looked");
    }()
                         .Forget();
    ASSERT_EQ(Kept->Records.size(), 1);
    EXPECT_EQ(Kept->Records[0].Level, LogLevel::Exception);
    EXPECT_EQ(Kept->Records[0].Source->Name(), "Engio");
    EXPECT_EQ(Kept->Records[0].Message, "nobody looked");
    // Logging the failure doesn't use it up: it still reaches the collector of expected failures.
    EXPECT_EQ(failures.Take().size(), 1u);
}

// Kept out of line so that it has a stack frame of its own for the trace to begin with.
[[gnu::noinline]] void LoseAGem() { throw LostGem("gem 7"); }

TEST_F(LoggingTest, AnExceptionsRecordHasTheStackOfTheThrow) {
    std::exception_ptr kept;
    try {
        LoseAGem();
    } catch (const std::exception& failure) {
        Log::Default().Exception(failure);
        kept = std::current_exception();
    }
    // Logged outside the handler, yet the trace equals the first one: it belongs to the throw and
    // not to the place of logging.
    Log::Default().Exception(std::exchange(kept, {}));
    // Never thrown, so there is no such trace, and the record has the stack of this test instead.
    Log::Default().Exception(std::make_exception_ptr(LostGem("never thrown")));
    ASSERT_EQ(Kept->Records.size(), 3);
    EXPECT_THAT(Kept->Records[0].StackTrace, StartsWith("  at LoseAGem()\n"));
    EXPECT_EQ(Kept->Records[1].StackTrace, Kept->Records[0].StackTrace);
    EXPECT_THAT(Kept->Records[2].StackTrace, StartsWith("  at LoggingTest_"));
}

TEST_F(LoggingTest, OnlyTheConsoleRendersMarkdown) {
    const std::string markdown = "Sent:" + Fenced("{\n}");
    Log::Default().WriteMarkdown(LogLevel::Info, markdown);
    // The fence becomes an indent of four spaces on the console, while the kept record has the
    // Markdown unchanged.
    EXPECT_EQ(Lines[0].second, "Sent:\n    {\n    }");
    EXPECT_EQ(Kept->Records[0].Message, markdown);
}
