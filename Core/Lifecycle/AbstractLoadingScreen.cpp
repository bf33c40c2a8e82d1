#include "Lifecycle/AbstractLoadingScreen.h"

#include "Scene/SceneObject.h"

UniqueTaskora::Pointer AbstractLoadingScreen::Show() {
    ++_shows;
    CancelHide();
    Object().SetActive(true);
    return UniqueTaskora::RunOnce(_showTask, [this] { return AnimateShow(); });
}

Task<> AbstractLoadingScreen::Hide() {
    const int shows = _shows;
    if (_showTask) co_await _showTask;
    if (shows != _shows) co_return;  // somebody wants to see the screen again
    _showTask.reset();
    if (!_hideCancellation) _hideCancellation.emplace();
    co_await UniqueTaskora::RunOnce(_hideTask, [this] { return AnimateHide(*_hideCancellation); });
}

void AbstractLoadingScreen::CancelHide() {
    if (auto cancellation = std::exchange(_hideCancellation, std::nullopt)) cancellation->Cancel();
    _hideTask.reset();
}

void AbstractLoadingScreen::OnEnabled() {
    _showTask.reset();
    _hideTask.reset();
}

Task<> AbstractLoadingScreen::AnimateShow() {
    Object().SetActive(true);
    co_return;
}

Task<> AbstractLoadingScreen::AnimateHide(CancelToken token) {
    if (!token.IsCancelled()) Object().SetActive(false);
    co_return;
}
