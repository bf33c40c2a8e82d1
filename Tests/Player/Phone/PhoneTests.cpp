/*
 * Checks that a game comes to the same picture on a phone as on the desktop. Each test first plays
 * it through a Playthrough in a block of its own and keeps a picture, then plays it again on a
 * Phone that is turned, loses its context or is put to sleep on the way. ExpectSamePicture
 * compares the two, so both must be looked at in the same size and after the same waiting time.
 */
#include "Display/Display.h"
#include "Player/Phone/Phone.h"
#include "Player/Playthrough.h"
#include "Server/LocalBackend.h"
#include "Storage/Files.h"

#include <cmath>
#include <sstream>

#include <gmock/gmock.h>

namespace {

Picture Look(Playthrough& desktop) {
    // It has a name so that it lasts until the picture is taken; a nameless one would be gone at
    // the semicolon.
    const CurrentLoop current(desktop.Host.GetEngine().Get<Loop>());
    return desktop.Host.GetEngine().Get<Display>().TakePicture();
}

// The mean over all color channels, out of 255, in cells so large that edges and small movements don't count.
double Difference(const Picture& one, const Picture& other) {
    // 270 and 540 are multiples of 18, so an upright screen splits into 15 by 30 whole cells,
    // which with three channels makes 1350 values.
    constexpr int Cell = 18;
    EXPECT_EQ(std::pair(one.Width, one.Height), std::pair(other.Width, other.Height));
    double sum = 0;
    int count = 0;
    for (int top = 0; top + Cell <= one.Height; top += Cell)
        for (int left = 0; left + Cell <= one.Width; left += Cell)
            for (int shift = 0; shift < 24; shift += 8, ++count) {
                // The sum is signed, so shifts within a cell cancel out: a column of 18 pixels
                // that is 100 brighter and moves over by one adds 1800 and -1800.
                int difference = 0;
                for (int y = top; y < top + Cell; ++y)
                    for (int x = left; x < left + Cell; ++x)
                        difference += int(one.At(x, y) >> shift & 0xff) - int(other.At(x, y) >> shift & 0xff);
                sum += std::abs(difference) / double(Cell * Cell);
            }
    return sum / count;
}

void ExpectSamePicture(const Picture& phone, const Picture& desktop) {
    const auto name = testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name();
    const double difference = Difference(phone, desktop);
    // One cell of the 450 that turns from black to white adds only 765 / 1350, or 0.57.
    if (difference < 4) return;
    phone.Save(name + "-phone.png");
    desktop.Save(name + "-desktop.png");
    ADD_FAILURE() << "The pictures " << name << "-*.png differ by " << difference;
}

// What the app and the module say to each other, line by line.
std::vector<std::pair<std::string, Json>> ReadGame(const std::string& page) {
    // The JSON runs from the first brace to the end of the line, so a message can't be spread over
    // several. Lines that don't begin with a speaker are passed over.
    std::vector<std::pair<std::string, Json>> game;
    std::istringstream text(ReadFile(page).value());
    for (std::string line; std::getline(text, line);)
        for (const std::string speaker : {"app", "module"})
            if (line.starts_with(speaker + ' ') && line.contains('{'))
                game.emplace_back(speaker, Json::Parse(line.substr(line.find('{'))));
    return game;
}

TEST(PhoneTests, TheGameOfChessInTheDocsIsPlayedInAViewThatIsLaidOutLateAndTurns) {
    std::map<std::string, Vector2> squares;
    Picture mate;
    {
        Playthrough desktop("chess", Json::Object{{"fen", "6k1/5ppp/8/8/8/8/8/R5K1 w - - 0 1"}});
        const Json look = desktop.Look();
        // The look gives places as fractions of the screen, which become pixels of the phone's
        // upright layout here: 0.5 and 0.5 turn into 135 and 270.
        for (const Json& thing : look["touchable"].Items())
            squares[thing["name"].Text()] = {270 * thing["at"].At(0).Number(), 540 * thing["at"].At(1).Number()};
        desktop.Tap("a1");
        desktop.Tap("a8");
        desktop.Wait(3);
        mate = Look(desktop);
    }

    Phone phone;
    for (const auto& [speaker, message] : ReadGame("docs/embedding.md")) {
        if (speaker == "app") {
            phone.Send(message);
            phone.Run(1);
            continue;
        }
        // What the app said before the module's first line was played without any layout, so this
        // is the first size the view gets.
        phone.Turn(Phone::Sideways);
        phone.Run(0.1);
        // The squares were measured upright, so the view has to be turned back before the touch.
        phone.Turn(Phone::Upright);
        phone.Run(0.1);
        const Json& payload = message["payload"];
        const Vector2 place = squares.at((payload["square"].IsText() ? payload["square"] : payload["toSquare"]).Text());
        phone.Touch(place.x, place.y);
        EXPECT_EQ(phone.UntilSent(message["type"].Text()), message);
    }
    phone.Run(3);
    ExpectSamePicture(phone.Look(), mate);
}

TEST(PhoneTests, TheChestIsOpenedBelowANotch) {
    constexpr auto chest = R"({"startingTier": 1, "finalTier": 2})";
    Picture upgraded;
    {
        Playthrough desktop("chest", Json::Parse(chest));
        desktop.Tap("Chest");
        desktop.Wait(2);
        upgraded = Look(desktop);
    }

    Phone phone;
    phone.Turn(Phone::Upright);
    phone.SetNotch({.Top = 30});
    phone.Start(std::string(R"("activityId": "UpgradableChestActivity", "payload": )") + chest);
    phone.Tap("Chest");
    phone.LoseContext();
    phone.Run(2);
    ExpectSamePicture(phone.Look(), upgraded);
    while (!phone.IsCompleted()) phone.Tap("Chest");
}

TEST(PhoneTests, ATaskIsDoneWithANightsSleepInTheMiddleOfTheConversation) {
    const std::vector<std::string> answers{"¿Qué música te gusta?", "Yo te ayudo.", "sol", "flor"};
    Picture done;
    {
        Playthrough desktop("world --from regular");
        desktop.BeginDayWith({"song_for_sollo"});
        desktop.Tap("Sollo");
        for (const auto& answer : answers) desktop.Choose(answer);
        desktop.Continue();
        desktop.Continue();
        desktop.Until("Unlock");
        desktop.Wait(3);
        done = Look(desktop);
    }

    // Declared before the phone, so that it outlives it. The quests and the learner, whose id and
    // token are those of the start message, must be there before Start.
    LocalBackend backend({.From = "regular"});
    backend.GetLearners().Add(7, "secret");
    backend.ServeOnlyQuests({"song_for_sollo"});
    Phone phone(backend.HttpOrigin());
    phone.Turn(Phone::Sideways);
    phone.Start(R"("activityId": "KivoWorldActivity", "payload": {"startupId": "one", "networkStatus": "online"},
                   "identity": {"id": 7, "token": "secret"})");
    phone.Tap("menu-top-bar__back-button--exit");  // of the welcome
    phone.Turn(Phone::Upright);
    phone.Tap("Sollo");
    for (const auto& answer : answers) {
        phone.Choose(answer);
        if (answer == answers[1]) phone.Sleep(10);
    }
    // Choose taps past the lines that come before an answer, but the lines after the last answer
    // are left to these two taps.
    phone.Tap("dialogue-continue-button");
    phone.Tap("dialogue-continue-button");
    phone.Until("Unlock");
    phone.Run(3);
    ExpectSamePicture(phone.Look(), done);
}

}  // namespace
