// Sequencers, buttons and toggles at rest must not allocate, nor the binding of a countdown between two of its seconds.
#include "CountAllocations.h"
#include "Goals.h"
#include "Host/DesktopHost.h"
#include "Script/ScriptPlayer.h"

int main() {
    DesktopHost host(HostOptions::Parse({"gallery", "--headless", "--size", "270x540"}), [](const Json&) {});
    ScriptPlayer player(host);
    const auto play = [&](const char* line) { player.Play(InputLine::Parse(line)); };
    // Each turn goes one page on and lets it settle for two seconds before the count. Pages aren't
    // reset between calls: turns of 2, 1, 2 and 3 measure after 2, 3, 5 and 8 taps in all.
    const auto allocatingFramesAfter = [&](int turns) {
        for (int turn = 0; turn < turns; ++turn) {
            play(R"({"tap": "Next"})");
            play(R"({"wait": 2})");
        }
        int frames = 0;
        for (int frame = 0; frame < 120; ++frame) {
            const long before = allocations;
            // Steps the module directly, so that the host's own allocations stay out of the count.
            host.Module().Step(DesktopHost::FrameSeconds);
            // Adds one for a frame that allocates, however often it does.
            frames += allocations != before;
        }
        return frames;
    };

    Goals goals;
    // The first tap needs the button to be there.
    play(R"({"until": "Next"})");
    goals.AtMost("frames of 120 that allocate: controls", allocatingFramesAfter(2), 0);
    goals.AtMost("frames of 120 that allocate: panels", allocatingFramesAfter(1), 0);
    goals.AtMost("frames of 120 that allocate: shapes", allocatingFramesAfter(2), 0);
    goals.AtMost("frames of 120 that allocate: a countdown, set anew each second", allocatingFramesAfter(3), 2);
    return goals.ExitCode();
}
