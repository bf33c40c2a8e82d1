// What is done again and again leaves nothing behind: launching and ending the world, and walking into the cafe and back.
#include "Goals.h"
#include "Host/DesktopHost.h"
#include "Script/ScriptPlayer.h"

#include <malloc.h>

namespace {

constexpr int Rounds = 100, WarmRounds = 10;

// All that is allocated. The resident size says less: it swings by a tenth with what the allocator keeps in reserve.
double MegabytesInUse() {
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / (1024 * 1024);
}

using Lines = std::vector<std::string_view>;

// Each scene is drawn once, so that the graphics card's copies count too.
void MeasureGrowth(const std::string& what, const Lines& before, const Lines& round, Goals& goals) {
    DesktopHost host(HostOptions::Parse({"world", "--headless", "--from", "veteran", "--seed", "1", "--size", "270x540"}),
                     [](const Json&) {});
    ScriptPlayer player(host);
    const auto play = [&](const Lines& lines) {
        for (const auto line : lines) player.Play(InputLine::Parse(line));
    };

    play(before);
    double warm = 0;
    for (int done = 1; done <= Rounds; ++done) {
        play(round);
        if (done == WarmRounds) warm = MegabytesInUse();
    }
    const double last = MegabytesInUse();
    goals.AtMost(fmt::format("{} {}: % of growth ({:.0f} to {:.0f} MB)", Rounds, what, warm, last), (last / warm - 1) * 100, 5);
}

}  // namespace

int main() {
    constexpr std::string_view welcome = R"({"until": "dialogue-panel"})", draw = R"({"picture": "/dev/null"})",
                               pause = R"({"wait": 2.5})";
    Goals goals;
    MeasureGrowth("launches", {welcome},
                  {R"({"host": "end"})", R"({"until": "onSceneDidUnload"})", pause, R"({"host": "start"})", welcome, draw},
                  goals);
    MeasureGrowth("walks into the cafe", {welcome, R"({"tap": "menu-top-bar__back-button--exit"})"},
                  {R"({"tap": "La cafetería"})", R"({"until": "Cafe"})", pause, draw, R"({"tap": "menu-top-bar__back-button"})",
                   R"({"until": "Overworld"})", pause, draw},
                  goals);
    return goals.ExitCode();
}
