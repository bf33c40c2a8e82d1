/*
 * Covers and reveals the screen by tweening the opacity of one overlay element. Each change goes
 * through SetOpacity, which also decides whether the overlay takes touches. The background camera
 * comes on once the cover is complete and stays on until ResetTransition, so a fade out leaves the
 * screen covered until a fade in or a reset.
 */
#include "Scenes/FadeSceneTransition.h"

#include "Display/Camera.h"
#include "Elements/Document.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr float SeeThrough = 0.5f;  // what lies under a darker cover isn't touched

}  // namespace

void FadeSceneTransition::OnCreated() {
    Element& root = Object().Find<Document>()->Root();
    // The whole tree lets touches through; SetOpacity then switches the overlay alone.
    SetPickingModeRecursive(root, PickingMode::Ignore);
    _overlay = MandatoryQ(root, "fade-overlay");
    ResetTransition();
}

void FadeSceneTransition::CoverImmediately() {
    SetOpacity(1);
    EnableBackgroundCamera(true);
}

Task<> FadeSceneTransition::TransitionOutAsync(CancelToken token) {
    SetOpacity(0);
    co_await FadeAsync(0, 1, token);
    EnableBackgroundCamera(true);
}

Task<> FadeSceneTransition::TransitionInAsync(CancelToken token) {
    SetOpacity(1);
    // The first frame of a scene is a long one, which would use up most of the fade.
    const bool isRevealed = co_await Quietly(NextFrame(token, Phase::EndOfFrame)) && co_await Quietly(FadeAsync(1, 0, token));
    // Runs before the throw, so a cancelled reveal doesn't leave the screen black.
    ResetTransition();
    if (!isRevealed) throw Cancelled();
}

void FadeSceneTransition::ResetTransition() {
    EnableBackgroundCamera(false);
    SetOpacity(0);
}

Task<> FadeSceneTransition::FadeAsync(float from, float to, CancelToken token) {
    auto& tweens = GetEngine().Get<Tweens>();
    co_await tweens.Play(*this, from, to, _duration, [this](float opacity) { SetOpacity(opacity); }, Ease::Linear).Ended(token);
    token.ThrowIfCancelled();
}

void FadeSceneTransition::SetOpacity(float opacity) {
    if (!_overlay) return;
    _overlay->Set<&Style::Opacity>(opacity);
    // With a duration of 0.4 seconds, a fade out begins to take touches after 0.2; at exactly 0.5
    // opacity they still pass.
    _overlay->SetPicking(opacity > SeeThrough ? PickingMode::Position : PickingMode::Ignore);
}

void FadeSceneTransition::EnableBackgroundCamera(bool enabled) {
    if (auto* camera = Object().Find<Camera>()) camera->SetEnabled(enabled);
}
