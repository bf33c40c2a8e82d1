/*
 * Declares the component that makes a scene object a bulletin board. Its serialised members hold
 * the board's key and the objects it uses, Construct supplies the services, and from then on
 * interactions and signals drive it. Construct has to come before OnInteract, which uses the
 * service pointers unchecked.
 */
#pragma once
#include "Audio/ISfxManager.h"
#include "Bulletin/BulletinScreenRequest.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Interaction/InteractableObject.h"
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/PoiSignals.h"

// A bulletin board. A tap opens its notices, and while they are closed a marker points at it if a quest leads there.
class BulletinDialogueBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(IBulletinScreenRequestQueue& screenRequests, IPoiManager& pois, ISfxManager& sfx,
                   IPublisher<ExternalInteractionRequestedSignal>& interactionRequested, ISubscriber<PoiTappedSignal>& poiTapped,
                   ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged,
                   ISubscriber<DialogueCanceledSignal>& dialogueCanceled);

    void OnInteract() override;

protected:
    void OnDestroyed() override;

private:
    // Brings the marker in line with the two flags. Spawning is tried again on each call, not just
    // when a flag changes.
    void RefreshIndicator();

    std::string _bulletinKey;  // also the id of its marker
    // The marker is spawned at this object's position.
    Ref<SceneObject> _indicatorTransform;
    Asset<SfxAsset> _interactSfx;
    Ref<InteractableObject> _interactableObject;

    // The three services aren't owned, and are null until Construct.
    IBulletinScreenRequestQueue* _screenRequests = nullptr;
    IPoiManager* _pois = nullptr;
    ISfxManager* _sfx = nullptr;
    bool _hasAcceptedQuest = false, _isScreenOpen = false;

    using Self = BulletinDialogueBehaviour;

public:
    using Serialised =
        Members<Self, &Self::_bulletinKey, &Self::_indicatorTransform, &Self::_interactSfx, &Self::_interactableObject>;
};
