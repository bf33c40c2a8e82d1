#pragma once
#include "Audio/AudioAssets.h"
#include "Scene/SceneObject.h"
#include "Unlocks/IUnlockPresentationQueue.h"
#include "Unlocks/UnlockRevealPlayer.h"

class BuildingPlot;
class ISfxManager;
class StaggeredPropDrop;
class ZonePoiMarker;

// Shows a building as locked or unlocked, as the world level says, and shows it being built when its turn comes.
// Until then a building that has just been unlocked keeps its locked look. Each of its pieces may be missing.
class UnlockableBuilding final : public Component, public IUnlockPresenter {
public:
    void Construct(IWorldLevelUnlocks& unlocks, IUnlockPresentationQueue& queue, ICameraController& cameraController,
                   ISfxManager& sfxManager, const IPostDialogueGate& gate, ISubscriber<DialogueStartedSignal>& dialogueStarted);

    bool CanPresent(const ContentUnlockedSignal& unlock) const override;
    Task<> PresentAsync(ContentUnlockedSignal unlock, CancelToken token) override;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    bool IsUnlocked() const { return _unlocks->IsUnlocked(_unlockId); }
    bool IsHiddenByReveal() const;
    void OnScoreChanged(const WorldScoreChangedSignal& score);
    Task<> UnlockAsync(CancelToken token);
    void AbortReveal(const std::shared_ptr<CancelSource>& reveal);

    void SetEverything(bool isUnlocked);
    void SetLook(bool isUnlocked);
    void SetLandingFx(bool isOn);
    void SetZoneMarker(bool isOn);

    std::string _unlockId;
    Ref<SceneObject> _lockedState, _unlockedState, _unlockedProps;
    Ref<TimelineDirector> _unlockPlayableDirector;
    Ref<StaggeredPropDrop> _staggeredPropDrop;
    Asset<SfxAsset> _revealSfx;
    Ref<VirtualCamera> _unlockCamera;
    float _postUnlockCameraHoldSeconds = 1;
    std::vector<Ref<SceneObject>> _landingFx;  // on from the landing onwards, such as chimney smoke
    Ref<BuildingPlot> _plot;
    Ref<ZonePoiMarker> _zonePoiMarker;

    IWorldLevelUnlocks* _unlocks = nullptr;
    IUnlockPresentationQueue* _queue = nullptr;
    ISfxManager* _sfxManager = nullptr;
    std::shared_ptr<UnlockRevealPlayer> _player;
    std::shared_ptr<CancelSource> _reveal;  // while one runs

    using Self = UnlockableBuilding;

public:
    using Serialised = Members<Self, &Self::_unlockId, &Self::_lockedState, &Self::_unlockedState, &Self::_unlockedProps,
                               &Self::_unlockPlayableDirector, &Self::_staggeredPropDrop, &Self::_revealSfx, &Self::_unlockCamera,
                               &Self::_postUnlockCameraHoldSeconds, &Self::_landingFx, &Self::_plot, &Self::_zonePoiMarker>;
};
