#include "Unlocks/Tv/TvUnlockSpot.h"

#include "Audio/ISfxManager.h"
#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Foundation/TaskFailures.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Unlocks/UnlockGlowTarget.h"
#include "WorldLevel/IWorldLevels.h"

void TvUnlockSpot::Construct(ICameraController& cameraController, IWorldLevelUnlocks& unlocks, ISceneCompositionManager& scenes,
                             ISfxManager& sfxManager) {
    _cameraController = &cameraController;
    _unlocks = &unlocks;
    _scenes = &scenes;
    _sfxManager = &sfxManager;
}

void TvUnlockSpot::OnStarted() {
    _player = MakeShared<UnlockRevealPlayer>(*this, _unlockPlayableDirector, _unlockCamera, *_cameraController,
                                             _postRevealCameraHoldSeconds);
    const bool isOwed = _unlocks->ShouldReveal(WorldLevelUnlockIds::Tv);
    ShowTv(!isOwed && _unlocks->IsUnlocked(WorldLevelUnlockIds::Tv));
    if (!isOwed) return;
    if (_unlockCamera) _cameraController->FocusOnObject(*_unlockCamera);
    RevealAsync().Forget();
}

void TvUnlockSpot::ShowTv(bool isShown) {
    if (_unlockedState) _unlockedState->SetActive(isShown);
}

Task<> TvUnlockSpot::RevealAsync() {
    _unlocks->MarkPresented(WorldLevelUnlockIds::Tv);
    co_await LoggingFailure(ShowRevealAsync(), "The TV's reveal failed");
    Ended().ThrowIfCancelled();
    ShowTv(true);
    _player->Abort();  // after a failure

    // The way back destroys this spot, and must go on.
    if (!co_await _scenes->NavigateBackAsync(_returnTransition, Uncancellable))
        co_await _scenes->LoadAsync(SceneId::Overworld, _returnTransition, Uncancellable);
}

Task<> TvUnlockSpot::ShowRevealAsync() {
    _player->BindGlowTarget(_unlockGlowTarget.Lock().get());
    ShowTv(_player->HasDirector());
    _player->PoseAtFirstFrame();
    co_await _player->FocusCameraAsync(Ended());

    if (_player->HasDirector()) _sfxManager->Play(_revealSfx);
    co_await _player->PlayTimelineAsync(Ended());
    ShowTv(true);
    co_await _player->HoldAndResetCameraAsync(Ended());
}
