// A still chess board rests: at most one frame in eight is drawn, nothing is built again, and no frame allocates. After a drop
// the host's answer is on the board within two frames.
#include "Application/CoreComponents.h"
#include "Board/ChessBoardGrid.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Canvas/Canvases.h"
#include "CountAllocations.h"
#include "Display/Camera.h"
#include "Display/Display.h"
#include "Facilities/Facilities.h"
#include "Host/HostedActivity.h"
#include "Input/Input.h"
#include "Items/ChessPiece.h"
#include "MockHost/DefaultMockResponder.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Records/Json.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Widgets/VectaPanel.h"

#include <fmt/core.h>

namespace {

// The real scene, against the desktop's own host.
struct Game {
    std::shared_ptr<IMockResponder> Host;
    Engine App;

    Game() {
        const HostedActivity& chess = *HostedActivity::Find("chess");
        Host = chess.MakeResponder({});
        AddFacilities(App, std::make_unique<OffscreenSurface>(540, 1080), {Folders::OfUser("engio"), true});
        App.Add<EngioBridgePlatform>(
            [this](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, Host); });
        AddCoreComponents(App.Get<ComponentTypes>());
        chess.AddTo(App);
        App.Get<Scenes>().Load("Bootstrap").Forget();
        Run(20);
        Host->Receiver->ReceiveMessage(BridgeMessage::Lifecycle{LifecycleAction::StartActivity, std::string(chess.Id), {}, {}})
            .Forget();
        Run(120);
    }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) App.Step();
    }

    template <class T>
    std::vector<T*> All() {
        std::vector<T*> found;
        for (const auto& scene : App.Get<Scenes>().All())
            for (SceneObject* root : scene->Roots()) std::ranges::copy(root->FindAllBelow<T>(), std::back_inserter(found));
        return found;
    }
    long DrawnWidgets() {
        long drawn = 0;
        for (const VectaPanel* panel : All<VectaPanel>()) drawn += panel->DrawnWidgets();
        return drawn;
    }
    Vector2 Screen(BoardSquare square) {
        return Vector2(Camera::Main(App)->WorldToScreen(ChessBoardGrid::SquareToWorld(square)));
    }
};

bool Check(const char* what, long taken, long limit) {
    fmt::print("{}: {}, at most {}\n", what, taken, limit);
    return taken <= limit;
}

bool IsCheapAtRest(Game& game) {
    constexpr int Frames = 240;
    const auto& display = game.App.Get<Display>();
    const auto& canvases = game.App.Get<Canvases>();
    const int drawnFrames = display.DrawnFrames(), builtGraphics = canvases.BuiltGraphics();
    const long drawnWidgets = game.DrawnWidgets();
    const long before = allocations;
    game.Run(Frames);
    const long taken = allocations - before;

    bool isCheap = Check("drawn frames of 240", display.DrawnFrames() - drawnFrames, Frames / 8);
    isCheap &= Check("built texts and meshes", canvases.BuiltGraphics() - builtGraphics, 0);
    isCheap &= Check("drawn widgets", game.DrawnWidgets() - drawnWidgets, 0);
    isCheap &= Check("allocations", taken, Frames / 10);  // frame times are noted down now and then
    return isCheap;
}

bool AnswersAtOnce(Game& game) {
    constexpr BoardSquare From{6, 4}, To{4, 4};
    auto& input = game.App.Get<Input>();
    const auto pieces = game.All<ChessPiece>();
    const ChessPiece& pawn =
        **std::ranges::find_if(pieces, [&](const ChessPiece* piece) { return piece->IsSpawned() && piece->Square() == From; });
    input.FingerDown(0, game.Screen(From));
    game.Run(10);
    input.FingerMove(0, game.Screen(To));
    game.Run(30);
    input.FingerUp(0, game.Screen(To));

    const auto& display = game.App.Get<Display>();
    int frames = 0;
    for (bool isSeen = false; frames < 60 && !isSeen; ++frames) {
        const int drawnFrames = display.DrawnFrames();
        game.Run(1);
        isSeen = pawn.Square() == To && display.DrawnFrames() > drawnFrames;
    }
    return Check("frames from a drop to the answer", frames, 2);
}

}  // namespace

int main() {
    Game game;
    const bool isCheapAtRest = IsCheapAtRest(game), answersAtOnce = AnswersAtOnce(game);
    return isCheapAtRest && answersAtOnce ? 0 : 1;
}
