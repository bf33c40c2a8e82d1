/*
 * Runs a marker from its taking out of the pool to its return, and moves its view over the object
 * in each late update. Visibility follows the coordinator, while taps go to the subclass through
 * OnTapped. Subscriptions belong to _use, so they end with each use rather than with the
 * component.
 */
#include "UI/Markers/AbstractPoiUiController.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Elements/Documents.h"
#include "Scene/SceneObject.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Markers/AbstractPoiView.h"

namespace {

constexpr Vector2 FarBelowTheScreen{0, 10000};

}  // namespace

void AbstractPoiUiController::Construct(ICameraController& cameras, IUiVisibilityCoordinator& visibility,
                                        ISubscriber<UiVisibilityChangedSignal>& visibilityChanges, Documents& documents) {
    _cameras = &cameras;
    _visibility = &visibility;
    _visibilityChanges = &visibilityChanges;
    _documents = &documents;
}

void AbstractPoiUiController::LateUpdate() {
    if (!_isInitialized) return;
    const auto point = ScreenPoint();
    // Without a camera the marker keeps its last place.
    if (!point) return;
    // What lies behind the camera would be mirrored into the picture.
    View().SetScreenPosition(point->z > 0 ? _documents->ToPanel(*point) : FarBelowTheScreen);
}

AbstractPoiView& AbstractPoiUiController::View() const { return *Object().Find<AbstractPoiView>(); }

bool AbstractPoiUiController::IsShown() const {
    return _isInitialized && IsActive() && _visibility->IsVisible(UiElement::PoiMarkers);
}

std::optional<Vector3> AbstractPoiUiController::ScreenPoint() const {
    const Camera* camera = _cameras->RenderCamera();
    if (!camera) return {};
    return camera->WorldToScreen(GetTransform().Position());
}

void AbstractPoiUiController::Initialize() {
    // Both the pool and OnStarted call this; the second call returns here, so nothing is
    // subscribed twice.
    if (std::exchange(_isInitialized, true)) return;
    _use.Restart();
    View().EnsureInitialized();
    View().Restart();
    // The signal tells only of changes, so the present state is read once.
    View().SetVisible(_visibility->IsVisible(UiElement::PoiMarkers));
    _visibilityChanges->Subscribe(_use, [this](const UiVisibilityChangedSignal& change) {
        if (change.Element == UiElement::PoiMarkers) View().SetVisible(change.Visible);
    });
    View().Tapped.Subscribe(_use, [this] { OnTapped(); });
    LateUpdate();  // one that is spawned late in a frame must not show where it was last
}

void AbstractPoiUiController::Deinitialize() {
    // Destruction after a return to the pool finds the flag cleared and doesn't call
    // OnDeinitialized again.
    if (!std::exchange(_isInitialized, false)) return;
    _use.End();
    OnDeinitialized();
}
