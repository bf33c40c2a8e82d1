#include "Reactions/Widgets/ReactionVectaUI.h"

#include "Display/Display.h"
#include "Runtime/Engine.h"
#include "UI/Hud/FreeArea.h"

void ReactionVectaUI::OnCreated() {
    ObserveTrigger(ExitTrigger, [this] {
        Hide();
        Hidden.Raise();
    });
}

void ReactionVectaUI::Play(bool skipLeadIn) {
    _leadIn.Restart();
    if (skipLeadIn || _leadInSeconds <= 0) return PlayNow();
    PlayAfterLeadIn(_leadIn).Forget();
}

Task<> ReactionVectaUI::PlayAfterLeadIn(CancelToken token) {
    co_await Delay(_leadInSeconds, token);
    PlayNow();
}

void ReactionVectaUI::PlayNow() {
    EnableWidget(true);
    SetTrigger(PlayTrigger);
}

void ReactionVectaUI::Hide() {
    _leadIn.End();
    if (IsBound()) EnableWidget(false);  // the panel hides its widgets before they have loaded, and a disabled one never does
}

void ReactionVectaUI::SetStartScreenPosition(Vector2 characterPosition) {
    if (!Widget() || !Widget()->Artboard()) return;
    // The artboard takes the screen's shape, so that what is round stays round, and keeps the length of its shorter side.
    VectaArtboard& artboard = *Widget()->Artboard();
    const Vector2 screen = GetEngine().Get<Display>().Size();
    artboard.Resize(screen * std::min(artboard.Width(), artboard.Height()) / std::min(screen.x, screen.y));

    const Vector2 start = *ToArtboard(characterPosition) + Pos0OffsetForPlacement() * Vector2(1, -1);
    SetNumber(StartXName, start.x);
    SetNumber(StartYName, start.y);
    SetNumber(HighestYName, _freeArea->Get().Y / _freeArea->Screen().y * artboard.Height());
}

std::optional<Vector2> ReactionVectaUI::ToArtboard(Vector2 screenPoint) const {
    if (!Widget() || !Widget()->Artboard()) return {};
    const Vector2 screen = GetEngine().Get<Display>().Size();
    return Vector2(screenPoint.x, screen.y - screenPoint.y) * Widget()->Artboard()->Size() / screen;
}
