/*
 * Links a reading prop to its screen and its marker. A tap on the marker is published as an
 * interaction with the prop, and OnInteract then plays a sound and queues a screen request. The
 * marker depends on the active state, the key and the last quest list, so RefreshIndicator runs
 * again when one of them may have changed.
 */
#include "Reading/ReadingDialogueBehaviour.h"

#include "Records/TextCase.h"
#include "Scene/SceneObject.h"

#include <algorithm>

void ReadingDialogueBehaviour::Construct(IReadingScreenRequestQueue& screenRequests, IPoiManager& pois, ISfxManager& sfx,
                                         IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                                         ISubscriber<PoiTappedSignal>& poiTapped,
                                         ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged) {
    _screenRequests = &screenRequests;
    _pois = &pois;
    _sfx = &sfx;
    // Like a tap on the prop itself, which does nothing while the learner talks with somebody.
    poiTapped.Subscribe(*this, [this, &interactionRequested](const PoiTappedSignal& tapped) {
        // A spare prop in the pool still has the key of its last use.
        if (tapped.Id == _readingKey && Object().IsActive()) interactionRequested.Publish({Object().Find<InteractableObject>()});
    });
    questListChanged.Subscribe(*this, [this](const PostDialogueQuestListChangedSignal& signal) {
        // Kept, because a prop may get its key or leave the pool long after the signal came.
        _quests = signal.Quests;
        RefreshIndicator();
    });
}

void ReadingDialogueBehaviour::Initialize(std::string readingKey) {
    _readingKey = std::move(readingKey);
    RefreshIndicator();
}

void ReadingDialogueBehaviour::RefreshIndicator() {
    // An inactive prop returns here without removing anything; OnReturnToPool takes its marker
    // away.
    if (!Object().IsActive() || _readingKey.empty()) return;
    // Case doesn't matter here: a quest for "Note_A" marks the prop "note_a", under the prop's own
    // spelling.
    const auto asksForIt = [this](const QuestEntry& quest) {
        return quest.QuestType == QuestType::Read && quest.State == QuestState::Accepted &&
               EqualAnyCase(quest.ReadingKey, _readingKey);
    };
    if (std::ranges::any_of(_quests, asksForIt))
        _pois->TrySpawnInteractablePoiMarker(_readingKey, _indicatorTransform->GetTransform().Position());
    else
        _pois->DespawnPoiMarker(_readingKey);
}

void ReadingDialogueBehaviour::OnInteract() {
    _sfx->Play(_interactSfx);
    _screenRequests->Request({_readingKey});
}
