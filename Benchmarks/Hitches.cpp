// In a day's play no frame stutters: its own work takes no longer than drawing does, unless nobody can see it.
#include "Checks/Diary.h"
#include "Display/Camera.h"
#include "Display/Display.h"
#include "Goals.h"
#include "Host/DesktopHost.h"
#include "LearnerRun.h"
#include "Look/SceneSearch.h"
#include "ProcessorTime.h"
#include "Scenes/FadeSceneTransition.h"
#include "Script/ScriptPlayer.h"

#include <algorithm>

namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;

// The fixed seed gives the runs the same chances; only the learner's progress differs.
HostOptions OptionsFrom(const char* progress) {
    return HostOptions::Parse({"world", "--headless", "--seed", "1", "--from", progress});
}

// The median, with the town in view.
double MillisecondsToDraw() {
    DesktopHost host(OptionsFrom("regular"), [](const Json&) {});
    ScriptPlayer player(host);
    player.Play(InputLine::Parse(R"({"tap": "menu-top-bar__back-button--exit"})"));
    player.Play(InputLine::Parse(R"({"wait": 2})"));
    std::vector<double> times;
    for (int frame = 0; frame < 31; ++frame) {
        // A new frame for each picture, outside the measured time: only the drawing counts.
        host.Step();
        const auto start = std::chrono::steady_clock::now();
        host.GetEngine().Get<Display>().TakePicture();  // which waits for the drawing to end
        times.push_back(Milliseconds(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(times);
    // Of 31 sorted times this is the one at index 15, with 15 on either side, so a few slow
    // pictures don't move it.
    return times[times.size() / 2];
}

// The host's loading screen is up, or the fade's camera keeps the screen black.
bool IsCovered(DesktopHost& host) {
    if (!host.App().OnScreen()) return true;
    // Relies on the root that has the fade also having a camera, which is active only while the
    // fade covers the screen.
    return std::ranges::any_of(AllRoots(host.GetEngine()), [](const SceneObject* root) {
        return root->Find<FadeSceneTransition>() && root->Find<Camera>()->IsActive();
    });
}

// Plays one day and keeps the longest visible frame. With 16 ms of drawing, a longest frame of 12
// ms gives 0.75 and meets the goal of 1, while 20 ms gives 1.25 and misses it.
void MeasureDay(const char* progress, double drawing, Goals& goals) {
    double longest = 0;
    Diary diary("");
    const auto timeEachFrame = [&](DesktopHost& host) {
        // The hook gets the module's step as a function and has to call it itself, or the frame
        // wouldn't run.
        host.AroundModuleStep = [&](const auto& step) {
            const bool wasCovered = IsCovered(host);
            // Processor time, unlike the clock used for drawing: a wait within the step isn't work
            // of its own.
            const double start = ProcessorMilliseconds();
            step();
            const double work = ProcessorMilliseconds() - start;
            // A step can raise or lift the cover, so it is looked at before and after. A frame
            // that is covered at either end is left out.
            if (wasCovered || IsCovered(host)) return;
            longest = std::max(longest, work);
            if (work > drawing)
                fmt::print("         {:.0f} ms in {} after {:.100}\n", work, host.SceneName(), diary.Entries().back());
        };
    };
    LearnerRun({.Days = 1, .Host = OptionsFrom(progress), .BeforeDay = timeEachFrame}, diary).Play();
    goals.AtMost(fmt::format("{} learner: longest frame : drawing ({:.0f} ms : {:.0f} ms)", progress, longest, drawing),
                 longest / drawing, 1);
}

}  // namespace

int main() {
    Goals goals;
    // Measured once, so that both learners are held to the same limit.
    const double drawing = MillisecondsToDraw();
    for (const char* progress : {"new", "veteran"}) MeasureDay(progress, drawing, goals);
    return goals.ExitCode();
}
