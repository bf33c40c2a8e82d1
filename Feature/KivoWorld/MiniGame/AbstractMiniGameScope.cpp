#include "MiniGame/AbstractMiniGameScope.h"

#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "MiniGame/IMiniGameSessionManager.h"

namespace {

constexpr float GameMusicFadeSeconds = 0.5f;

}  // namespace

void AbstractMiniGameScope::Configure(Scope& scope) {
    LifetimeScope::Configure(scope);
    ConfigureGame(scope);
    scope.OnBuilt([this](Scope& built) { OnBuilt(built); });
}

void AbstractMiniGameScope::OnBuilt(Scope& scope) {
    // The game begins a frame from now, and answers a quit a moment late. A presentation that slipped in there would travel to
    // the town under it.
    scope.Get<IMiniGameSessionManager>().HoldUntil(Ended());

    auto& cameras = scope.Get<ICameraController>();
    if (const auto camera = _defaultVirtualCamera.Lock()) cameras.SetDefaultCamera(*camera);
    if (_renderCamera) cameras.SetRenderCamera(_renderCamera);
    if (!_music) return;
    _musicManager = &scope.Get<IMusicManager>();
    _musicManager->Play(_music, GameMusicFadeSeconds);
}

void AbstractMiniGameScope::OnDestroyed() {
    if (_musicManager) std::exchange(_musicManager, nullptr)->Stop(GameMusicFadeSeconds);
    LifetimeScope::OnDestroyed();
}
