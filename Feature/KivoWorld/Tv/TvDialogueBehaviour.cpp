/*
 * Runs a TV as a prop: a tap becomes a request to watch, a quest can put a marker on it, and the
 * stills of the resting show rotate on its stage. Construct stores the services, subscribes to the
 * signals and asks for the first picture. From then on the signals lead to RefreshRestingImage,
 * which starts a new rotation only when the presenter gives other stills than those already
 * chosen.
 */
#include "Tv/TvDialogueBehaviour.h"

#include "Audio/ISfxManager.h"
#include "Foundation/KivoWorldLog.h"
#include "Scene/SceneObject.h"
#include "Tv/ITvScreenPresenter.h"
#include "Tv/TvScreenStage.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/InteractablePoiUiController.h"

#include <algorithm>

void TvDialogueBehaviour::Construct(ITvScreenRequestQueue& screenRequests, IPoiManager& poiManager, ITvScreenPresenter& presenter,
                                    IRemoteSpriteLoader& spriteLoader,
                                    IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                                    ISubscriber<PoiTappedSignal>& poiTapped,
                                    ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged,
                                    ISubscriber<NarrelProjectRegistryChangedSignal>& registryChanged, ISfxManager& sfxManager) {
    _screenRequests = &screenRequests;
    _poiManager = &poiManager;
    _presenter = &presenter;
    _spriteLoader = &spriteLoader;
    _sfxManager = &sfxManager;

    // Restarted before subscribing, so that another call of Construct doesn't leave the earlier
    // handlers in place beside the new ones.
    _subscriptions.Restart();
    // Like a tap on the cabinet itself, which does nothing while the learner talks with somebody.
    poiTapped.Subscribe(_subscriptions, [this, &interactionRequested](const PoiTappedSignal& marker) {
        if (marker.Id == _tvKey) interactionRequested.Publish({Object().Find<InteractableObject>()});
    });
    questListChanged.Subscribe(_subscriptions, [this](const auto& list) { HandleQuestListChanged(list.Quests); });
    registryChanged.Subscribe(_subscriptions, [this](const auto&) { RefreshRestingImage(); });
    _stage->VisitReleased.Subscribe(_subscriptions, [this] { RefreshRestingImage(); });
    // The event is raised for whichever TV changed its show, so the others have to be filtered out
    // by key.
    presenter.RestingShowChanged().Subscribe(_subscriptions, [this](const std::string& tvKey) {
        if (tvKey == _tvKey) RefreshRestingImage();
    });
    RefreshRestingImage();
}

void TvDialogueBehaviour::OnInteract() {
    _sfxManager->Play(_interactSfx);
    _screenRequests->Request({_tvKey, _stage});
}

void TvDialogueBehaviour::OnDestroyed() {
    TvStills::Release(_restingImages);
    // The pointer is null if the prop goes away before Construct has run.
    if (_poiManager) _poiManager->DespawnPoiMarker(_tvKey);
}

void TvDialogueBehaviour::HandleQuestListChanged(const std::vector<QuestEntry>& quests) {
    RefreshRestingImage();  // a quest's show comes and goes with its state
    const auto needsTv = [](const QuestEntry& quest) {
        return quest.QuestType == QuestType::Relay && quest.State == QuestState::Accepted;
    };
    // An empty list counts as none too, so the marker goes when the last quest does.
    if (std::ranges::none_of(quests, needsTv)) return _poiManager->DespawnPoiMarker(_tvKey);
    if (auto* marker = _poiManager->TrySpawnInteractablePoiMarker(_tvKey, _indicatorTransform->GetTransform().Position()))
        marker->SetPoiDirection(PointingCardDirection::NORTH);
}

void TvDialogueBehaviour::RefreshRestingImage() {
    const auto urls = _presenter->TryGetRestingImageUrls(_tvKey);
    // Quest signals can come often, and an equal pointer means the same stills, so the running
    // rotation isn't started over. Null is let through each time, which clears the screen and also
    // allows another try after a failed load.
    if (urls && urls == _restingUrls) return;
    _restingUrls = urls;
    _restingShow.Restart();
    ShowRestingImagesAsync(urls, _restingShow).Forget();
}

Task<> TvDialogueBehaviour::ShowRestingImagesAsync(TvImageUrls urls, CancelToken token) {
    TvStills::Handles stills;
    if (urls) stills = co_await TvStills::LoadAllAsync(*_spriteLoader, urls, token);
    // A newer refresh may have taken over during the load. Going on would overwrite its
    // _restingUrls and its stills.
    token.ThrowIfCancelled();
    if (urls && stills.empty()) {
        _restingUrls = nullptr;  // so that the next refresh tries again
        KivoWorldLog.Error("Failed to load the resting TV stills for '" + _tvKey + "'");
    }

    // The old stills go only once a new one is on the screen.
    ShowRestingImage(stills.empty() ? nullptr : stills.front().get());
    _restingImages = std::move(stills);
    if (_restingImages.empty()) co_return;
    // The rotation reads the member because the local handles have been moved into it.
    co_await TvStills::CycleAsync(_restingImages, [this](const Sprite& still) { ShowRestingImage(&still); }, token);
}

void TvDialogueBehaviour::ShowRestingImage(const Sprite* still) {
    // The stage can be gone by the time a load or the rotation gets here.
    if (_stage) _stage->SetRestingImage(still);
}
