#pragma once
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Scene/Component.h"
#include "UI/Markers/PoiSignals.h"

class IPoiManager;

// Floats the name of a zone over it. A tap on the name, or a quest that leads there, does what a tap on the zone would do.
class ZonePoiMarker final : public Component {
public:
    void Construct(IPoiManager& poiManager, ISubscriber<PoiTappedSignal>& poiTaps,
                   IPublisher<ExternalInteractionRequestedSignal>& interactionRequests);

    void EnablePoiMarker();
    void DisablePoiMarker();

protected:
    void OnDestroyed() override { DisablePoiMarker(); }

private:
    void HandleTap();

    Ref<SceneObject> _poiTransform;  // over which it floats; its own object otherwise
    std::string _poiNameLineId;
    std::string _poiMarkerId;

    IPoiManager* _poiManager = nullptr;
    IPublisher<ExternalInteractionRequestedSignal>* _interactionRequests = nullptr;
    bool _markerShowing = false;

public:
    using Serialised =
        Members<ZonePoiMarker, &ZonePoiMarker::_poiTransform, &ZonePoiMarker::_poiNameLineId, &ZonePoiMarker::_poiMarkerId>;
};
