#pragma once
#include "Audio/AudioAssets.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Interaction/InteractableObject.h"
#include "Interaction/InteractionSignals.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tv/TvScreenRequest.h"
#include "Tv/TvStills.h"
#include "UI/Markers/PoiSignals.h"

class IPoiManager;
class ISfxManager;
class ITvScreenPresenter;

// A TV as a prop. A tap asks to watch it, a marker points at it while a quest needs it, and while nobody watches it shows the
// stills of its resting show.
class TvDialogueBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(ITvScreenRequestQueue& screenRequests, IPoiManager& poiManager, ITvScreenPresenter& presenter,
                   IRemoteSpriteLoader& spriteLoader, IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                   ISubscriber<PoiTappedSignal>& poiTapped, ISubscriber<PostDialogueQuestListChangedSignal>& questListChanged,
                   ISubscriber<NarrelProjectRegistryChangedSignal>& registryChanged, ISfxManager& sfxManager);

    void OnInteract() override;

protected:
    void OnDestroyed() override;

private:
    void HandleQuestListChanged(const std::vector<QuestEntry>& quests);
    void RefreshRestingImage();
    Task<> ShowRestingImagesAsync(TvImageUrls urls, CancelToken token);
    void ShowRestingImage(const Sprite* still);

    std::string _tvKey;  // also the id of its marker
    Ref<TvScreenStage> _stage;
    Ref<SceneObject> _indicatorTransform;
    Asset<SfxAsset> _interactSfx;

    ISfxManager* _sfxManager = nullptr;
    ITvScreenRequestQueue* _screenRequests = nullptr;
    IPoiManager* _poiManager = nullptr;
    ITvScreenPresenter* _presenter = nullptr;
    IRemoteSpriteLoader* _spriteLoader = nullptr;

    Lifetime _subscriptions{*this}, _restingShow{*this};
    TvImageUrls _restingUrls;
    TvStills::Handles _restingImages;

    using Self = TvDialogueBehaviour;

public:
    using Serialised = Members<Self, &Self::_tvKey, &Self::_stage, &Self::_indicatorTransform, &Self::_interactSfx>;
};
