// A still chess board rests: at most one frame in eight is drawn, nothing is built again, and no frame allocates. After a drop
// the host's answer is on the board within two frames.
#include "Board/ChessBoardGrid.h"
#include "Canvas/Canvases.h"
#include "CountAllocations.h"
#include "Display/Camera.h"
#include "Display/Display.h"
#include "Goals.h"
#include "Host/DesktopHost.h"
#include "Input/Input.h"
#include "Items/ChessPiece.h"
#include "Runtime/Engine.h"
#include "Widgets/VectaPanel.h"

namespace {

// The real scene, against the desktop's own host.
struct Game {
    DesktopHost Host{HostOptions::Parse({"chess", "--headless"}), [](const Json&) {}};
    Engine& App = Host.GetEngine();

    Game() {
        Host.Do(HostAction::Start);
        for (int i = 0; i < 120; ++i) Host.Step();
    }

    // The module's frames alone, without the host's own work between them.
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) Host.Module().Step(DesktopHost::FrameSeconds);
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
        for (const VectaPanel* panel : All<VectaPanel>()) drawn += panel->ChangedWidgets();
        return drawn;
    }
    Vector2 Screen(BoardSquare square) {
        return Vector2(Camera::Main(App)->WorldToScreen(ChessBoardGrid::SquareToWorld(square)));
    }
};

void MeasureRest(Game& game, Goals& goals) {
    constexpr int Frames = 240;
    const auto& display = game.App.Get<Display>();
    const auto& canvases = game.App.Get<Canvases>();
    const int drawnFrames = display.DrawnFrames(), builtGraphics = canvases.BuiltGraphics();
    const long drawnWidgets = game.DrawnWidgets();
    const long before = allocations;
    game.Run(Frames);
    const long taken = allocations - before;

    goals.AtMost("drawn frames of 240", display.DrawnFrames() - drawnFrames, Frames / 8.0);
    goals.AtMost("built texts and meshes", canvases.BuiltGraphics() - builtGraphics, 0);
    goals.AtMost("drawn widgets", game.DrawnWidgets() - drawnWidgets, 0);
    goals.AtMost("allocations", taken, Frames / 10.0);  // frame times are noted down now and then
}

void MeasureAnswer(Game& game, Goals& goals) {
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
    goals.AtMost("frames from a drop to the answer", frames, 2);
}

}  // namespace

int main() {
    Game game;
    Goals goals;
    MeasureRest(game, goals);
    MeasureAnswer(game, goals);
    return goals.ExitCode();
}
