/*
 * Turns taps and quest changes into a board's screen request and marker. A tap on the marker goes
 * out as an interaction signal for the board's interactable object, while OnInteract hides the
 * marker and queues a request with the board's key. Two flags decide about the marker: the quest
 * list sets one, and opening the screen or a cancelled dialogue changes the other.
 */
#include "Bulletin/BulletinDialogueBehaviour.h"

#include "Scene/SceneObject.h"

#include <algorithm>

void BulletinDialogueBehaviour::Construct(IBulletinScreenRequestQueue& screenRequests, IPoiManager& pois, ISfxManager& sfx,
                                          IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                                          ISubscriber<PoiTappedSignal>& poiTapped,
                                          ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged,
                                          ISubscriber<DialogueCanceledSignal>& dialogueCanceled) {
    _screenRequests = &screenRequests;
    _pois = &pois;
    _sfx = &sfx;

    // Like a tap on the board itself, so that the camera comes close too.
    poiTapped.Subscribe(*this, [this, &interactionRequested](const PoiTappedSignal& tapped) {
        if (tapped.Id == _bulletinKey) interactionRequested.Publish({_interactableObject});
    });
    questListChanged.Subscribe(*this, [this](const PostDialogueQuestListChangedSignal& signal) {
        // One accepted bulletin quest is enough, whichever board it belongs to. An empty list
        // gives false.
        _hasAcceptedQuest = std::ranges::any_of(signal.Quests, [](const QuestEntry& quest) {
            return quest.QuestType == QuestType::Bulletin && quest.State == QuestState::Accepted;
        });
        RefreshIndicator();
    });
    dialogueCanceled.Subscribe(*this, [this](const DialogueCanceledSignal&) {
        // A cancel that comes while the screen is closed changes nothing.
        if (std::exchange(_isScreenOpen, false)) RefreshIndicator();
    });
}

void BulletinDialogueBehaviour::OnInteract() {
    _sfx->Play(_interactSfx);
    _isScreenOpen = true;
    _pois->DespawnPoiMarker(_bulletinKey);
    _screenRequests->Request({_bulletinKey});
}

void BulletinDialogueBehaviour::OnDestroyed() {
    // Construct may not have run yet, and then there is no manager to ask.
    if (_pois) _pois->DespawnPoiMarker(_bulletinKey);
}

void BulletinDialogueBehaviour::RefreshIndicator() {
    // A quest change is only remembered while the screen is open. The cancel handler clears the
    // flag before it calls this, so the marker catches up then.
    if (_isScreenOpen) return;
    if (_hasAcceptedQuest)
        _pois->TrySpawnInteractablePoiMarker(_bulletinKey, _indicatorTransform->GetTransform().Position());
    else
        _pois->DespawnPoiMarker(_bulletinKey);
}
