// Quests that send the learner to read something, played in the real town.
#include "Npc/NpcLocator.h"
#include "Npc/Wandering/NpcWanderConfig.h"
#include "Player/Playthrough.h"
#include "Reading/Placement/ReadingLocator.h"
#include "Reading/Placement/ReadingRegistry.h"

#include <glm/geometric.hpp>
#include <gmock/gmock.h>

namespace {

void AcceptFrom(Playthrough& game, const std::string& giver, const std::string& answer) {
    game.Tap(giver);
    game.Choose(answer);
    game.LeaveConversation();
    game.Until("TASK ACCEPTED");
}

// Its arrows don't answer until they have faded in.
void OpenBoard(Playthrough& game) {
    game.Tap("BulletinBoard");
    game.Wait(1.2);
}

void ReportTo(Playthrough& game, const std::string& giver, const std::string& answer) {
    game.Tap("Done");
    game.Tap(giver);
    game.Choose(answer);
    game.LeaveConversation();
}

}  // namespace

TEST(ReadingPlayTests, ANoteIsFoundReadWithHintsAndReported) {
    Playthrough game("world --from veteran");
    game.BeginDayWith({"note_for_mirra"});
    AcceptFrom(game, "Mirra", "Sí, yo busco la nota.");
    game.Tap("Note");
    game.Tap("gato*");
    game.Until("cat");
    game.Tap("Done");
    game.Tap("Mirra");
    game.Choose("En la puerta.");
    game.Choose("Voy a leer la nota otra vez.");
    game.LeaveConversation();

    // The note is back after a visit to the café, and a wrong answer has sent the learner to read it again.
    game.Tap("La cafetería");
    game.Until("CafeCounter");
    game.Wait(1.5);
    game.Tap("menu-top-bar__back-button");
    game.Tap("Note");
    game.Until("Está debajo del banco.");
    ReportTo(game, "Mirra", "Debajo del banco.");
    game.Until("TASK COMPLETED");
}

TEST(ReadingPlayTests, TheRightNoticeIsFoundAmongThoseOfOtherDays) {
    Playthrough game("world --from veteran");
    game.BeginDayWith({"lessons_for_yarro"});
    AcceptFrom(game, "Yarro", "Voy a mirar*");

    OpenBoard(game);
    game.Until("Clases de pintura");
    game.Tap("pagination-controls__button-left");
    game.Until("Se vende bicicleta");
    game.Tap("pagination-controls__button-left");
    game.Until("Vendo bicicleta");  // the third day's quest
    game.Tap("Done");
    game.Tap("Yarro");
    game.Until("El tablón está en la plaza*");
    game.LeaveConversation();

    OpenBoard(game);
    game.Tap("pagination-controls__button-right");
    game.Until("Clases de guitarra");
    ReportTo(game, "Yarro", "Los martes a las cinco.");
    game.Until("TASK COMPLETED");
}

// A quest that waited for its turn gets its reading when the giver has long been strolling.
TEST(ReadingPlayTests, ASpotForAReadingIsNearWhereverACharacterStrolls) {
    Playthrough game("world --from veteran");
    game.LeaveConversation();
    const auto spots = game.All<ReadingLocator>();
    const float reach = game.Service<ReadingRegistry>().MaximumSpawnDistance();
    const float radius = game.Service<NpcWanderConfig>().FreeWanderRadius;
    for (const auto* home : game.All<NpcLocator>()) {
        if (!home->Key().starts_with("home_")) continue;
        for (int step = 0; step < 21; ++step) {
            const Vector3 place =
                home->Position() + radius * Vector3(std::cos(0.3f * float(step)), 0, std::sin(0.3f * float(step)));
            const auto isNear = [&](const ReadingLocator* spot) { return glm::distance(spot->Position(), place) <= reach; };
            EXPECT_TRUE(std::ranges::any_of(spots, isNear)) << home->Key() << " at " << place.x << ", " << place.z;
        }
    }
}
