#pragma once
#include "Audio/ISfxManager.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scenes/ISceneCompositionManager.h"

class CameraMixer;
class ICameraController;
class INpcManager;
class VirtualCamera;
struct CameraActivated;

// A door: the first time that the view has moved to its camera, it opens another place of the world.
class CameraSceneTransitionTrigger final : public Component {
public:
    void Construct(ISfxManager& sfxManager, ISceneCompositionManager& sceneCompositionManager, INpcManager& npcManager,
                   ICameraController& cameraController);

protected:
    void OnEnabled() override;

private:
    void OnCameraActivated(const CameraActivated& activation);
    Task<> TransitionAsync(Ref<CameraMixer> mixer, std::string cameraName);

    Ref<VirtualCamera> _triggerCamera;
    SceneId _targetSceneId = SceneId::None;
    Asset<Template> _transitionPrefab;
    float _delaySeconds = 0.5f;  // after the camera has arrived
    Asset<SfxAsset> _enterSfx;

    ISfxManager* _sfxManager = nullptr;
    ISceneCompositionManager* _sceneCompositionManager = nullptr;
    INpcManager* _npcManager = nullptr;
    ICameraController* _cameraController = nullptr;
    bool _triggered = false;

public:
    using Serialised = Members<CameraSceneTransitionTrigger, &CameraSceneTransitionTrigger::_triggerCamera,
                               &CameraSceneTransitionTrigger::_targetSceneId, &CameraSceneTransitionTrigger::_transitionPrefab,
                               &CameraSceneTransitionTrigger::_delaySeconds, &CameraSceneTransitionTrigger::_enterSfx>;
};
