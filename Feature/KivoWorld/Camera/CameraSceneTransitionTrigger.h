#pragma once
#include "Audio/ISfxManager.h"
#include "Camera/ViewUse.h"
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scenes/ISceneCompositionManager.h"

class ICameraController;
class INpcManager;
class VirtualCamera;
struct CameraActivated;

// A door: once the view has moved to its camera, it opens another place of the world. A learner who turns to something else
// on the way stays where they are.
class CameraSceneTransitionTrigger final : public Component {
public:
    void Construct(ISfxManager& sfxManager, ISceneCompositionManager& sceneCompositionManager, INpcManager& npcManager,
                   ICameraController& cameraController, ISubscriber<MenuOpenedSignal>& menuOpened);

protected:
    void OnEnabled() override;

private:
    void OnCameraActivated(const CameraActivated& activation);
    Task<> OpenAsync(std::string cameraName);
    Task<> ArriveAsync(CancelToken token);

    Ref<VirtualCamera> _triggerCamera;
    SceneId _targetSceneId = SceneId::None;
    Asset<Template> _transitionPrefab;
    float _delaySeconds = 0.5f;  // after the camera has arrived
    Asset<SfxAsset> _enterSfx;

    ISfxManager* _sfxManager = nullptr;
    ISceneCompositionManager* _sceneCompositionManager = nullptr;
    INpcManager* _npcManager = nullptr;
    ICameraController* _cameraController = nullptr;
    ViewUse _view;  // on the way in
    bool _triggered = false;

public:
    using Serialised = Members<CameraSceneTransitionTrigger, &CameraSceneTransitionTrigger::_triggerCamera,
                               &CameraSceneTransitionTrigger::_targetSceneId, &CameraSceneTransitionTrigger::_transitionPrefab,
                               &CameraSceneTransitionTrigger::_delaySeconds, &CameraSceneTransitionTrigger::_enterSfx>;
};
