// All sixteen characters stroll through the town, with the markers over their heads. That allocates nothing and lays nothing
// out, and a face is touched only when its expression changes.
#include "CountAllocations.h"
#include "Dialogue/ConversationSignals.h"
#include "Display/Renderer.h"
#include "Elements/Documents.h"
#include "Goals.h"
#include "Host/DesktopHost.h"
#include "Look/SceneSearch.h"
#include "Models/ModelNodes.h"
#include "Navigation/NavMeshAgent.h"
#include "Npc/NpcController.h"
#include "Npc/Placement/NpcLocatorCollection.h"

namespace {

constexpr int MeasuredFrames = 3600;

// Counts the writes to one slot of a face that changed nothing.
struct FaceWatch {
    const Renderer* Face;
    int Slot;
    long Revision = 0;
    Vector4 Tile{0};

    bool WasWrittenInVain() {
        const auto& block = Face->GetBlock(Slot);
        const bool isSameTile = std::exchange(Tile, block.GetVector("_MainTex_ST")) == block.GetVector("_MainTex_ST");
        return std::exchange(Revision, block.Revision()) != block.Revision() && isSameTile;
    }
};

template <class T>
std::vector<T*> AllActive(Engine& app) {
    std::vector<T*> found;
    EachActiveObject(app, [&](SceneObject& object) {
        if (T* component = object.Find<T>()) found.push_back(component);
    });
    return found;
}

// The shopkeepers come out to the spots of the first visit.
void GatherEverybody(DesktopHost& host) {
    host.Do(HostAction::Start);
    for (int frame = 0; host.SceneName() != "Overworld"; ++frame) {
        if (frame == 3600) throw std::runtime_error("The world didn't start");
        host.Step();
    }
    Engine& app = host.GetEngine();
    const CurrentLoop current(app.Get<Loop>());
    for (int frame = 0; frame < 120; ++frame) host.Step();
    FindService<IPublisher<DialogueCancelRequestedSignal>>(app)->Publish({});  // ends the welcome
    const auto& spots = AllActive<NpcLocatorCollection>(app).at(0)->Locators();
    int number = 0;
    for (const NpcKey keeper : {NpcKey::CafeShopkeeper, NpcKey::MartShopkeeper, NpcKey::RestaurantShopkeeper})
        FindService<INpcManager>(app)->SpawnNpcAtLocatorAsync(keeper, spots.at(fmt::format("tutorial_{}", ++number))).Forget();
}

}  // namespace

int main() {
    DesktopHost host(HostOptions::Parse({"world", "--headless", "--from", "veteran", "--seed", "1", "--size", "360x640"}),
                     [](const Json&) {});
    Engine& app = host.GetEngine();
    GatherEverybody(host);
    for (int frame = 0; frame < 3600; ++frame) host.Step();  // until everybody has walked, and so has bound that clip

    std::vector<FaceWatch> faces;
    for (const auto* body : AllActive<NpcController>(app))
        for (const int slot : {0, 1}) faces.push_back({FindNode(body->Object(), "Face")->Find<Renderer>(), slot});
    const auto agents = AllActive<NavMeshAgent>(app);
    const Panel& screen = app.Get<Documents>().Screen();

    const long layoutsBefore = screen.LayoutPasses();
    long allocatingFrames = 0, writesInVain = 0, walkers = 0;
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; frame < MeasuredFrames; ++frame) {
        const long before = allocations;
        host.Module().Step(DesktopHost::FrameSeconds);
        allocatingFrames += allocations != before;
        for (auto& face : faces) writesInVain += face.WasWrittenInVain();
        for (const auto* agent : agents) walkers += agent->RemainingDistance() > 0;
    }
    const std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
    fmt::print("         {:.1f} walk at a time; a frame without drawing takes {:.3f} ms\n", double(walkers) / MeasuredFrames,
               spent.count() / MeasuredFrames);

    Goals goals;
    goals.AtMost("characters who are missing or don't stroll",
                 16 - double(std::ranges::count_if(agents, &NavMeshAgent::IsOnNavMesh)), 0);
    // Characters or not, the memory in use is noted down once a second, and now and then a lamp flickers.
    goals.AtMost(fmt::format("frames of {} that allocate", MeasuredFrames), double(allocatingFrames), MeasuredFrames / 30);
    goals.AtMost("layout passes", double(screen.LayoutPasses() - layoutsBefore), 0);
    goals.AtMost("writes to a face that change no tile", double(writesInVain), 0);
    return goals.ExitCode();
}
