#pragma once
#include "Camera/ViewUse.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "WorldLevel/IRewardPresentationDirector.h"

class ICameraController;
class VirtualCamera;

// Leans in on the middle of the view before the reward of a new world level is shown, and stays until the presentation ends.
class WorldLevelUnlockCameraBehaviour final : public Component, public ILateUpdate {
public:
    void Construct(ICameraController& cameraController, IRewardPresentationDirector& rewardDirector, const Clocks& clocks);

    // Ends when the zoom has begun.
    Task<> BeginAnticipationZoomAsync(RewardContext context, CancelToken token);
    void Release();

    void LateUpdate() override;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    RewardStageHandler StageHandler();
    RewardRelease ReleaseCallback();
    void StartZoom();

    float _zoomLerpSpeed = 10;  // per second
    float _errorMargin = 0.05f;
    float _levelUpAnticipationZoomDistance = 10;
    Ref<VirtualCamera> _worldLevelUnlockCamera;

    ICameraController* _cameraController = nullptr;
    IRewardPresentationDirector* _rewardDirector = nullptr;
    const Clocks* _clocks = nullptr;

    Vector3 _focusPoint{0}, _forward{0};
    float _currentDistance = 0, _toDistance = 0;
    ViewUse _view;
    bool _zooming = false;

public:
    using Serialised = Members<WorldLevelUnlockCameraBehaviour, &WorldLevelUnlockCameraBehaviour::_zoomLerpSpeed,
                               &WorldLevelUnlockCameraBehaviour::_errorMargin,
                               &WorldLevelUnlockCameraBehaviour::_levelUpAnticipationZoomDistance,
                               &WorldLevelUnlockCameraBehaviour::_worldLevelUnlockCamera>;
};
