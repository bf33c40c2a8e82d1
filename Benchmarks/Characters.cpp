// All sixteen characters stroll through the town, with the markers over their heads. That allocates nothing and lays nothing
// out, except when an indicator turns into a portrait at the screen's edge or back. A face is touched only when its
// expression changes.
#include "CountAllocations.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/DialogueSignals.h"
#include "Display/Renderer.h"
#include "Elements/Document.h"
#include "Elements/Documents.h"
#include "Goals.h"
#include "Host/DesktopHost.h"
#include "Look/SceneSearch.h"
#include "Models/ModelNodes.h"
#include "Navigation/NavMeshAgent.h"
#include "Npc/NpcController.h"
#include "Npc/Placement/NpcLocatorCollection.h"
#include "Quest/QuestSignals.h"
#include "UI/Markers/ZonePoiUiController.h"
#include "UI/QuestIndicator/QuestIndicatorUIController.h"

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

// Notices when an indicator takes another look.
struct IndicatorWatch {
    std::shared_ptr<Element> Card;  // its classes say to which edge it points
    std::vector<std::string> Classes = Card->Classes();

    bool HasChanged() { return std::exchange(Classes, Card->Classes()) != Card->Classes(); }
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

// An offered quest has a question mark, and an accepted one has blinking dots or a portrait at the screen's edge.
void AcceptEverySecondQuest(Engine& app) {
    const CurrentLoop current(app.Get<Loop>());
    struct Listener : Living {};
    const auto listener = MakeAlone<Listener>();
    std::vector<QuestEntry> quests;
    FindService<ISubscriber<QuestListChangedSignal>>(app)->Subscribe(*listener, [&](const auto& list) { quests = list.Quests; });
    const auto offered = quests;
    for (std::size_t i = 0; i < offered.size(); i += 2)
        FindService<IPublisher<AcceptQuestDialogueSignal>>(app)->Publish({offered[i].QuestKey});
}

}  // namespace

int main() {
    // The second day, since on the first Tamsel stands in her shop.
    DesktopHost host(
        HostOptions::Parse({"world", "--headless", "--from", "veteran", "--days", "1", "--seed", "1", "--size", "360x640"}),
        [](const Json&) {});
    Engine& app = host.GetEngine();
    GatherEverybody(host);
    AcceptEverySecondQuest(app);
    for (int frame = 0; frame < 3600; ++frame) host.Step();  // until everybody has walked, and so has bound that clip

    std::vector<FaceWatch> faces;
    for (const auto* body : AllActive<NpcController>(app))
        for (const int slot : {0, 1}) faces.push_back({FindNode(body->Object(), "Face")->Find<Renderer>(), slot});
    std::vector<IndicatorWatch> indicators;
    for (const auto* indicator : AllActive<QuestIndicatorUIController>(app))
        indicators.push_back({indicator->Object().Find<Document>()->Root().Find<Element>("indicator-pointing-card")});
    const auto agents = AllActive<NavMeshAgent>(app);
    const Panel& screen = app.Get<Documents>().Screen();

    long allocatingFrames = 0, layoutPasses = 0, newLooks = 0, writesInVain = 0, walkers = 0;
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; frame < MeasuredFrames; ++frame) {
        const long allocationsBefore = allocations, layoutsBefore = screen.LayoutPasses();
        host.Module().Step(DesktopHost::FrameSeconds);
        const bool hasAllocated = allocations != allocationsBefore;
        if (std::ranges::count_if(indicators, &IndicatorWatch::HasChanged) > 0) {
            ++newLooks;
        } else {
            allocatingFrames += hasAllocated;
            layoutPasses += screen.LayoutPasses() - layoutsBefore;
        }
        for (auto& face : faces) writesInVain += face.WasWrittenInVain();
        for (const auto* agent : agents) walkers += agent->RemainingDistance() > 0;
    }
    const std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
    fmt::print("         {:.1f} walk at a time; a frame without drawing takes {:.3f} ms\n", double(walkers) / MeasuredFrames,
               spent.count() / MeasuredFrames);
    fmt::print("         {} zone markers and {} quest indicators; left out: {} frames in which one took another look\n",
               AllActive<ZonePoiUiController>(app).size(), indicators.size(), newLooks);

    Goals goals;
    goals.AtMost("characters who are missing or don't stroll",
                 16 - double(std::ranges::count_if(agents, &NavMeshAgent::IsOnNavMesh)), 0);
    goals.AtMost(fmt::format("frames of {} that allocate", MeasuredFrames), double(allocatingFrames), 0);
    goals.AtMost("layout passes", double(layoutPasses), 0);
    goals.AtMost("writes to a face that change no tile", double(writesInVain), 0);
    return goals.ExitCode();
}
