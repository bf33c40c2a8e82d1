// An impatient learner talks with a late service, while the host records as late, early and often as it may.
#include "KivoWorld/Speaking/MoodyRecogniser.h"
#include "KivoWorld/Speaking/TalkFixture.h"

#include <deque>

namespace {

// The parameter seeds Random, which is handed to the recogniser and also drives the learner's
// whims and the service's delays.
struct RestlessTalkTest : TalkFixture, testing::WithParamInterface<int> {
    RestlessTalkTest() {
        // This takes the place of the reply that SpeechFixture installs, so TakeCommands would
        // find nothing in these tests.
        Host->Reply = [this](const Json& message) -> std::optional<std::string> {
            const std::string& type = message["type"].Text();
            return type.ends_with("Recording") ? std::optional(Recogniser->OnCommand(type)) : std::nullopt;
        };
    }

    // What the learner has said, as the service has heard it.
    Texts Turns() {
        Texts turns;
        // The last history entry is what was said, so "turn / rules / ¿Qué tal? / word3" gives
        // "word3", and an entry without text gives an empty turn. This works only while a said
        // word holds no blank.
        for (const auto& call : Service().Calls)
            if (call.starts_with("turn")) turns.push_back(call.substr(call.rfind(' ') + 1));
        return turns;
    }
    // Meanwhile the service answers each turn once, in one or two parts.
    void Live(double seconds) {
        for (int frames = int(seconds * 60); frames >= 0; --frames) {
            // _turns moves past each turn once, so none is answered twice. It relies on Calls not
            // being emptied during these tests.
            for (; _turns < Turns().size(); ++_turns) {
                const double due = Now() + Random.Part() * 6;
                AssistantReply first = Reply("part" + std::to_string(_turns));
                first.IsLastMessageInTurn = false;
                if (Random.Below(2) == 0) _replies.emplace_back(due, first);
                _replies.emplace_back(due + Random.Part(), Reply("answer" + std::to_string(_turns)));
            }
            // Only the front is looked at, so replies go out in the order of their turns: if
            // answer0 is due at 5 and part1 at 4, part1 waits until answer0 has gone.
            while (!_replies.empty() && _replies.front().first <= Now()) {
                const AssistantReply reply = _replies.front().second;
                _replies.pop_front();
                Service().Replies.Raise(reply);
            }
            Step();
        }
    }
    double Now() { return App.Get<Loop>().Time().Game(); }
    void FollowWhim() {
        const int drawn = Random.Below(4);
        if (drawn == 0) {
            const auto& speaker = *FindElement("caption-card")->Find("speaker-button");
            if (speaker.IsEnabled() && FindElement("caption-card")->IsShown()) Tap(speaker);
        } else if (drawn == 1 && Recogniser->IsRecording()) {
            // Numbering by the size keeps the words distinct, which the search through Said
            // depends on.
            Said.push_back("word" + std::to_string(Said.size()));
            Recogniser->Hear(Said.back());
        } else {
            TapMicrophone();
        }
        Live(Random.Part() * Random.Part() * 3);
    }
    void CutOff(CancelSource& leave) {
        // Live would otherwise raise these queued answers in the next talk.
        _replies.clear();
        const int drawn = Random.Below(4);
        if (drawn == 0) Service().Closed.Raise(1006);
        if (drawn == 1) Service().Errors.Raise({.Message = "overloaded"});
        if (drawn == 2) Service().Recaps.Raise({});
        if (drawn == 3) leave.Cancel();
    }

    ::Random Random{std::uint64_t(GetParam())};
    Texts Said;
    // Built from Random, so it has to be declared after it.
    std::shared_ptr<MoodyRecogniser> Recogniser = MakeAlone<MoodyRecogniser>(*Host, Random);

private:
    std::size_t _turns = 0;  // that the service has noticed
    std::deque<std::pair<double, AssistantReply>> _replies;
};

TEST_P(RestlessTalkTest, EveryWordIsAnsweredOnceAndTheMicrophoneIsClosedInTheEnd) {
    CancelSource leave;
    const auto run = Begin(leave);
    for (int whim = 0; whim < 120 && !run.IsDone(); ++whim) FollowWhim();
    EXPECT_FALSE(run.IsDone());
    Live(30);

    // What the service heard was said, in this order, and each answer was heard in its turn.
    const Texts turns = Turns();
    // The first word still open to a match. With the turns "word0" and "word2" it goes to 1 and
    // then 3; "word1" after that would not be found, nor would "word2" a second time.
    std::size_t place = 0;
    for (const auto& turn : turns) {
        if (turn.empty()) continue;  // nothing was said
        const auto found = std::find(Said.begin() + std::ptrdiff_t(place), Said.end(), turn);
        ASSERT_NE(found, Said.end()) << turn;
        place = std::size_t(found - Said.begin()) + 1;
    }
    Texts answers;
    for (const auto& text : Spoken())
        if (text.starts_with("answer") && std::ranges::find(answers, text) == answers.end()) answers.push_back(text);
    // Empty turns count here as well, since Live answers them too. Replays and first parts were
    // left out above.
    ASSERT_EQ(answers.size(), turns.size());
    for (std::size_t i = 0; i < answers.size(); ++i) EXPECT_EQ(answers[i], "answer" + std::to_string(i));

    leave.Cancel();
    Run(10);
    EXPECT_FALSE(Recogniser->IsRecording());
    // TalkFixture's destructor fails the test if errors are still in the log.
    Log.TakeErrors();
}

TEST_P(RestlessTalkTest, ATalkThatIsCutOffAtAnyMomentClosesTheMicrophoneAndSpoilsNotTheNext) {
    for (int talk = 0; talk < 10; ++talk) {
        CancelSource leave;
        const auto cutOff = Begin(leave);
        for (int whims = Random.Below(8); whims > 0; --whims) FollowWhim();
        CutOff(leave);
        Run(2.5);  // the character isn't cut short
        EXPECT_TRUE(cutOff.IsDone());
        EXPECT_FALSE(Recogniser->IsRecording());
    }
    const auto last = Begin();
    while (!Recogniser->IsRecording()) TapMicrophone();
    Recogniser->Hear("at last");
    Run(1);
    // A tap on a microphone that has closed by itself would begin another take.
    if (Recogniser->IsRecording()) TapMicrophone();
    Run(4);
    EXPECT_THAT(Service().Calls.back(), testing::EndsWith("/ at last"));
    Log.TakeErrors();
}

// The end of the range is left out, so the seeds are 0, 1 and 2.
INSTANTIATE_TEST_SUITE_P(Seeds, RestlessTalkTest, testing::Range(0, 3));

}  // namespace
