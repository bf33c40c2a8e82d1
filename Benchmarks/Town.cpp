// What a view of the town costs, wherever the learner drags it; that the town outside the view costs next to nothing; how long
// it takes to start, and how much memory; and that nobody sees when its music starts. Sound is played, but to nobody.
#include "Audio/AudioSource.h"
#include "Audio/IAudioLaneManager.h"
#include "CountAllocations.h"
#include "Dialogue/ConversationSignals.h"
#include "Display/Camera.h"
#include "Display/Display.h"
#include "Goals.h"
#include "Host/DesktopHost.h"
#include "Input/Input.h"
#include "Look/SceneSearch.h"
#include "Messaging/MessageChannel.h"
#include "ProcessorTime.h"
#include "Runtime/Engine.h"
#include "Scene/Template.h"

#include <algorithm>

#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

namespace {

using Seconds = std::chrono::duration<double>;

// The real app with everything unlocked, against the desktop's own host.
struct Visit {
    DesktopHost Host;
    Engine& App = Host.GetEngine();
    Display& Screen = App.Get<Display>();
    Input& Hand = App.Get<Input>();

    static HostOptions OptionsFor(const std::string& activity, const std::string& size) {
        auto options = HostOptions::Parse({activity, "--headless", "--from", "veteran", "--seed", "1", "--size", size});
        options.IsSilent = false;
        return options;
    }

    Visit(const std::string& activity, const std::string& size) : Host(OptionsFor(activity, size), [](const Json&) {}) {
        Host.Do(HostAction::Start);
        for (int frame = 0; Host.SceneName() != (activity == "world" ? "Overworld" : "Chess"); ++frame) {
            if (frame == 3600) throw std::runtime_error(activity + " didn't start");
            Host.Step();
        }
        Host.Step();
        Screen.TakePicture();
    }

    void Wait(int frames) {
        for (int i = 0; i < frames; ++i) Host.Step();
    }
    // Without the host's own work.
    void Step() { Host.Module().Step(DesktopHost::FrameSeconds); }
    Vector3 CameraPosition() { return Camera::Main(App)->GetTransform().Position(); }

    // Zooms all the way out and puts a finger down.
    void Grab() {
        Wait(120);
        FindService<IPublisher<DialogueCancelRequestedSignal>>(App)->Publish({});  // the welcome takes all touches
        Wait(120);
        Hand.MouseMove(Screen.Size() / 2.0f);
        Hand.TurnWheel(-100);
        Wait(60);
        Hand.FingerDown(0, Finger = Screen.Size() / 2.0f);
        Wait(1);
        Drag({0.2f, 0}, 10, [] {});
        Screen.Draw();
    }
    // By so many heights of the screen.
    template <class EachFrame>
    void Drag(Vector2 way, int frames, EachFrame&& eachFrame) {
        for (int i = 0; i < frames; ++i) {
            Hand.FingerMove(0, Finger += way * Screen.Size().y / float(frames));
            Step();
            eachFrame();
        }
    }
    // Into a corner, and then row by row over all that the camera can reach.
    template <class EachFrame>
    void Sweep(EachFrame&& eachFrame) {
        Drag({2, 2}, 12, eachFrame);
        for (int row = 0; row < 6; ++row) {
            Drag({row % 2 ? 1.5f : -1.5f, 0}, 16, eachFrame);
            Drag({0, -0.17f}, 3, eachFrame);
        }
    }

    Vector2 Finger;
};

void MeasureViews(const std::string& size, Goals& goals) {
    Visit visit("world", size);
    visit.Grab();
    GraphicsDevice::Work worst;
    Bounds reached{visit.CameraPosition(), visit.CameraPosition()};
    visit.Sweep([&] {
        visit.Screen.Draw();
        const auto& frame = visit.Screen.LastFrame();
        worst.Batches = std::max(worst.Batches, frame.Batches);
        worst.Triangles = std::max(worst.Triangles, frame.Triangles);
        worst.ShadowBatches += frame.ShadowBatches;
        reached.Enclose(visit.CameraPosition());
    });
    if (std::min(reached.Size().x, reached.Size().z) < 20) throw std::runtime_error("Dragging didn't move the camera");

    // On a second sweep, since what comes into view for the first time may have to be prepared.
    int frames = 0, allocatingFrames = 0;
    long before = allocations;
    visit.Sweep([&] {
        visit.Screen.Draw();
        worst.UploadedBytes += visit.Screen.LastFrame().UploadedBytes;
        ++frames;
        allocatingFrames += std::exchange(before, allocations) != allocations;
    });

    goals.AtMost(size + ": draws in any view", double(worst.Batches), 250);
    goals.AtMost(size + ": triangles in any view", double(worst.Triangles), 110'000);
    goals.AtMost(size + ": shadow draws while panning", double(worst.ShadowBatches), 0);
    goals.AtMost(size + ": uploaded bytes while panning", double(worst.UploadedBytes), 0);
    goals.AtMost(fmt::format("{}: frames of {} that allocate while panning", size, frames), allocatingFrames, 0);
}

// All of a frame but the graphics driver's part. The fastest of several rounds is the one that nothing else disturbed.
double OwnWorkOf(Visit& visit) {
    double fastest = INFINITY;
    for (int round = 0; round < 40; ++round) {
        const auto start = std::chrono::steady_clock::now();
        visit.Drag({round % 2 ? 0.2f : -0.2f, 0}, 30, [] {});
        fastest = std::min(fastest, Seconds(std::chrono::steady_clock::now() - start).count());
    }
    return fastest;
}

void MeasureCopies(Goals& goals) {
    Visit visit("world", "360x640");
    visit.Grab();
    const double alone = OwnWorkOf(visit);

    const CurrentLoop current(visit.App.Get<Loop>());
    auto& scenes = visit.App.Get<Scenes>();
    const Template copy{
        .File = "A copy of the town",
        .Content = Json::Parse(R"({"template": "World/Layouts/Town.json", "components": [{"type": "Scenery"}]})")};
    for (const float x : {-1000.0f, 1000.0f, 2000.0f}) scenes.Instantiate(copy).GetTransform().SetPosition({x, 0, 0});
    visit.Wait(60);
    goals.AtMost("a frame's own work with three more towns : with one", OwnWorkOf(visit) / alone, 1.5);
}

// A plain picture of 80,000 triangles.
class PlainField final : public IVisible, public ICamera {
public:
    explicit PlainField(const Material& material) : _material(material) {
        constexpr int side = 200;
        for (int i = 0; i <= side; ++i)
            for (int j = 0; j <= side; ++j) {
                _field.Positions.push_back(Vector3(i, j, 0) * (2.0f / side) - Vector3(1, 1, 0));
                const auto corner = std::uint32_t(i * (side + 1) + j);
                if (i == side || j == side) continue;
                _field.AddTriangle(corner, corner + 1, corner + side + 2);
                _field.AddTriangle(corner + side + 2, corner + side + 1, corner);
            }
    }

    void Show(DrawList& list, const View&) override { list.Add({.Mesh = &_field, .Material = &_material}); }
    View See(Vector2 pixels) const override {
        return View::Orthographic(Placed({0, 0, -5}, NoRotation, Vector3(1)), pixels, 1, 0.1f, 100);
    }
    Color Background() const override { return Color::Black; }

private:
    const Material& _material;
    Mesh _field;
};

// Of the drawing thread, which is what limits the frames without a graphics card. Where a plain frame takes 2.7 ms, sixty frames
// a second leave the town six times as long.
template <class Frame>
double FastestFrame(Frame&& frame) {
    double fastest = INFINITY;
    for (int i = 0; i < 120; ++i) {
        const double start = ProcessorMilliseconds();
        frame();
        fastest = std::min(fastest, ProcessorMilliseconds() - start);
    }
    return fastest;
}

void MeasureFrames(Goals& goals) {
    Visit visit("world", "540x1080");
    visit.Wait(240);
    const double town = FastestFrame([&] {
        visit.Step();
        visit.Screen.Draw();
    });

    Display display(std::make_unique<OffscreenSurface>(540, 1080));
    PlainField field(display.FlatMaterial());
    display.AddToWorld(field);
    display.Add(field);
    const double plain = FastestFrame([&] { display.Draw(); });
    goals.AtMost(fmt::format("a frame of the town : a plain one of 80,000 triangles ({:.1f} ms : {:.1f} ms)", town, plain),
                 town / plain, 5);
}

int LoopsPlaying(Engine& engine) {
    int count = 0;
    EachActiveObject(engine, [&](const SceneObject& object) {
        const auto* source = object.Find<AudioSource>();
        count += source && source->Loops() && source->IsPlaying();
    });
    return count;
}

void MeasureSoundStarting(Goals& goals) {
    Visit visit("world", "360x640");
    visit.Wait(240);
    auto& music = *FindService<IMusicManager>(visit.App);
    auto& ambience = *FindService<IAmbienceManager>(visit.App);
    const auto tune = visit.App.Get<Assets>().Load<MusicAsset>("World/Music/Town.json");
    const auto birds = visit.App.Get<Assets>().Load<AmbienceAsset>("World/Music/TownAmbience.json");

    // A second, and as long as it takes until so many loops play.
    const auto longestFrame = [&](int loops) {
        double longest = 0;
        for (int frame = 0; frame < 60 || LoopsPlaying(visit.App) != loops; ++frame) {
            if (frame == 110'000) throw std::runtime_error("The music didn't start");
            const double start = ProcessorMilliseconds();
            visit.Step();
            longest = std::max(longest, ProcessorMilliseconds() - start);
        }
        return longest;
    };
    double silent = INFINITY, starting = INFINITY;
    for (int round = 0; round < 8; ++round) {
        music.Stop(0);
        ambience.Stop(0);
        silent = std::min(silent, longestFrame(0));
        music.Play(tune, 0);
        ambience.Play(birds, 0);
        starting = std::min(starting, longestFrame(2));
    }
    goals.AtMost(fmt::format("longest frame as music and ambience start : any ({:.1f} ms : {:.1f} ms)", starting, silent),
                 starting / silent, 1.5);
}

struct Start {
    double Seconds = INFINITY, Megabytes = 0;
};

// This program again, in a process of its own.
Start RunAgain(std::string activity, std::string until) {
    std::string program = std::filesystem::read_symlink("/proc/self/exe");
    char* arguments[] = {program.data(), activity.data(), until.data(), nullptr};
    const auto start = std::chrono::steady_clock::now();
    pid_t child = 0;
    int status = 0;
    rusage usage{};
    if (posix_spawn(&child, arguments[0], nullptr, nullptr, arguments, environ) != 0 || wait4(child, &status, 0, &usage) < 0 ||
        status != 0)
        throw std::runtime_error(activity + " didn't run");
    return {Seconds(std::chrono::steady_clock::now() - start).count(), double(usage.ru_maxrss) / 1024};
}

[[noreturn]] void RunAsChild(const std::string& activity, const std::string& until) {
    Visit visit(activity, "540x1080");
    if (until == "panned") {
        visit.Grab();
        visit.Drag({1, 1}, 10, [&] { visit.Screen.Draw(); });
    }
    std::_Exit(0);
}

void MeasureStart(Goals& goals) {
    double world = INFINITY, chess = INFINITY;
    for (int round = 0; round < 4; ++round) {
        world = std::min(world, RunAgain("world", "seen").Seconds);
        chess = std::min(chess, RunAgain("chess", "seen").Seconds);
    }
    goals.AtMost(fmt::format("first frame of the town : of chess ({:.2f} s : {:.2f} s)", world, chess), world / chess, 4);
    goals.AtMost("megabytes of memory", RunAgain("world", "panned").Megabytes, 300);
}

}  // namespace

int main(int count, char** arguments) {
    setenv("ALSOFT_DRIVERS", "null", true);
    if (count == 3) RunAsChild(arguments[1], arguments[2]);
    Goals goals;
    MeasureStart(goals);  // first: a child's peak of memory begins at that of its parent
    MeasureFrames(goals);
    for (const char* size : {"360x640", "540x1080", "1024x768"}) MeasureViews(size, goals);
    MeasureCopies(goals);
    MeasureSoundStarting(goals);
    return goals.ExitCode();
}
