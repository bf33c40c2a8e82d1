/*
 * Shows a named marker over a zone and turns a tap on it into an interaction request for the
 * interactable found below this object. Taps arrive in two ways, by the spawned marker's own event
 * and by a signal that carries an id, and both end in HandleTap. Construct must run before
 * EnablePoiMarker, which uses the manager unchecked.
 */
#include "UI/Markers/ZonePoiMarker.h"

#include "Interaction/InteractableObject.h"
#include "Scene/SceneObject.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/ZonePoiUiController.h"

void ZonePoiMarker::Construct(IPoiManager& poiManager, ISubscriber<PoiTappedSignal>& poiTaps,
                              IPublisher<ExternalInteractionRequestedSignal>& interactionRequests) {
    _poiManager = &poiManager;
    _interactionRequests = &interactionRequests;
    poiTaps.Subscribe(*this, [this](const PoiTappedSignal& tap) {
        if (_markerShowing && tap.Id == _poiMarkerId) HandleTap();
    });
}

void ZonePoiMarker::EnablePoiMarker() {
    const Vector3 position = (_poiTransform ? _poiTransform->GetTransform() : GetTransform()).Position();
    auto* marker = _poiManager->TrySpawnZonePoiMarker(_poiMarkerId, position, _poiNameLineId);
    if (!marker) return;
    marker->PoiTapped.Subscribe(*this, [this] { HandleTap(); });
    _markerShowing = true;
}

void ZonePoiMarker::DisablePoiMarker() {
    // Still null if the object is destroyed before Construct has run.
    if (_poiManager) _poiManager->DespawnPoiMarker(_poiMarkerId);
    _markerShowing = false;
}

void ZonePoiMarker::HandleTap() {
    if (auto* interactable = Object().FindBelow<InteractableObject>()) _interactionRequests->Publish({*interactable});
}
