#pragma once
#include "Audio/ISfxManager.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Interaction/InteractableObject.h"
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Reading/Placement/ReadingLocator.h"
#include "Reading/ReadingScreenRequest.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/PoiSignals.h"

// A note, sign or letter in the world. A tap opens the reading screen, and a marker points at it while its quest is accepted.
class ReadingDialogueBehaviour final : public Component, public IInteractionBehaviour, public IPoolable, public ITapPriority {
public:
    void Construct(IReadingScreenRequestQueue& screenRequests, IPoiManager& pois, ISfxManager& sfx,
                   IPublisher<ExternalInteractionRequestedSignal>& interactionRequested, ISubscriber<PoiTappedSignal>& poiTapped,
                   ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged);

    // The key is also the id of the marker.
    void Initialize(std::string readingKey);
    ReadingPlacementSurface SupportedSurfaces() const { return _supportedSurfaces; }
    void RefreshIndicator();

    void OnInteract() override;
    void OnGetFromPool() override { RefreshIndicator(); }
    void OnReturnToPool() override { _pois->DespawnPoiMarker(_readingKey); }

private:
    ReadingPlacementSurface _supportedSurfaces = ReadingPlacementSurface::Both;
    Ref<SceneObject> _indicatorTransform;
    Asset<SfxAsset> _interactSfx;

    IReadingScreenRequestQueue* _screenRequests = nullptr;
    IPoiManager* _pois = nullptr;
    ISfxManager* _sfx = nullptr;
    std::string _readingKey;
    std::vector<QuestEntry> _quests;

    using Self = ReadingDialogueBehaviour;

public:
    using Serialised = Members<Self, &Self::_supportedSurfaces, &Self::_indicatorTransform, &Self::_interactSfx>;
};
