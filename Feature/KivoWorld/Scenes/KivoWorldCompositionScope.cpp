/*
 * Sets up a place when its scope is built and fades out its sound when it is destroyed. Configure
 * only registers; the cameras and sound wait for OnBuilt, because their managers come from the
 * built scope.
 */
#include "Scenes/KivoWorldCompositionScope.h"

#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "Interaction/InteractionManager.h"
#include "Physics/Physics.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

namespace {

constexpr float SoundFadeInSeconds = 2, SoundFadeOutSeconds = 1;

}  // namespace

void KivoWorldCompositionScope::Configure(Scope& scope) {
    scope.Register<InteractionManager>().EntryPoint();
    scope.OnBuilt([this](Scope& built) { OnBuilt(built); });
}

void KivoWorldCompositionScope::OnBuilt(Scope& scope) {
    auto& cameras = scope.Get<ICameraController>();
    if (const auto camera = _defaultVirtualCamera.Lock()) cameras.SetDefaultCamera(*camera);
    cameras.SetRenderCamera(_renderCamera);
    // The manager is fetched only if the place has music, so a null pointer later means there is
    // nothing of its own to stop.
    if (_music) {
        _musicManager = &scope.Get<IMusicManager>();
        _musicManager->Play(_music, SoundFadeInSeconds);
    }
    if (_ambience) {
        _ambienceManager = &scope.Get<IAmbienceManager>();
        _ambienceManager->Play(_ambience, SoundFadeInSeconds);
    }
}

void KivoWorldCompositionScope::OnDestroyed() {
    // The pointer is cleared as it is used, so a second call stops nothing.
    if (_musicManager) std::exchange(_musicManager, nullptr)->Stop(SoundFadeOutSeconds);
    if (_ambienceManager) std::exchange(_ambienceManager, nullptr)->Stop(SoundFadeOutSeconds);
    LifetimeScope::OnDestroyed();
}
