#include "Camera/CameraSceneTransitionTrigger.h"

#include "Camera/ICameraController.h"
#include "Cameras/VirtualCameras.h"
#include "Foundation/KivoWorldLog.h"
#include "Npc/INpcManager.h"
#include "Records/EnumNames.h"
#include "Runtime/Engine.h"

#include <fmt/format.h>

void CameraSceneTransitionTrigger::Construct(ISfxManager& sfxManager, ISceneCompositionManager& sceneCompositionManager,
                                             INpcManager& npcManager, ICameraController& cameraController,
                                             ISubscriber<MenuOpenedSignal>& menuOpened) {
    _sfxManager = &sfxManager;
    _sceneCompositionManager = &sceneCompositionManager;
    _npcManager = &npcManager;
    _cameraController = &cameraController;
    menuOpened.Subscribe(*this, [this](const auto&) { _cameraController->GiveBack(_view); });
}

void CameraSceneTransitionTrigger::OnEnabled() {
    GetEngine().Get<VirtualCameras>().Activated.Subscribe(WhileActive(),
                                                          [this](const auto& activation) { OnCameraActivated(activation); });
}

void CameraSceneTransitionTrigger::OnCameraActivated(const CameraActivated& activation) {
    if (_triggered || _triggerCamera != activation.Incoming) return;
    _triggered = true;
    // The characters in there load while the camera moves.
    _npcManager->PreloadForScene(_targetSceneId);
    _view = _cameraController->PresentUse();
    OpenAsync(activation.Incoming.Name()).Forget();
}

Task<> CameraSceneTransitionTrigger::OpenAsync(std::string cameraName) {
    if (!co_await Quietly(ArriveAsync(CancelSource({Ended(), _view})))) {
        _triggered = false;
        co_return;
    }
    _sfxManager->Play(_enterSfx);
    KivoWorldLog.Debug(fmt::format("Camera '{}' blend finished; loading scene {}", cameraName, EnumName(_targetSceneId)));
    // The load destroys this trigger with its scene, and must go on.
    _sceneCompositionManager->LoadAsync(_targetSceneId, _transitionPrefab, Uncancellable).Forget();
}

Task<> CameraSceneTransitionTrigger::ArriveAsync(CancelToken token) {
    co_await WaitUntil([this] { return !_cameraController->IsTransitioning(); }, token);
    if (_delaySeconds > 0) co_await Delay(_delaySeconds, token);
    // A door may be tapped while the town still fades in. If the town is being left instead, this trigger goes with it.
    while (_sceneCompositionManager->IsTransitioning()) co_await NextFrame(token);
}
