/*
 * Ties the loading screen to a list of handles: requiring one adds it and starts showing the
 * screen, and releasing the last one starts hiding it. A release reaches the manager through the
 * handle's event. If the screen no longer exists, showing and hiding do nothing.
 */
#include "Lifecycle/LoadingScreenManager.h"

#include "Scene/Scenes.h"

#include <algorithm>

void LoadingScreenHandle::Release() {
    // The flag flips on the first call, so listeners are told once however often this is called.
    if (!std::exchange(_released, true)) _onRelease.Raise(this);
}

Subscription LoadingScreenHandle::OnRelease(const Living& owner, std::function<void(LoadingScreenHandle*)> callback) {
    if (!_released) return _onRelease.Subscribe(owner, std::move(callback));
    Guarded([&] { callback(this); }, "A listener of", typeid(LoadingScreenHandle));
    return {};
}

void LoadingScreenHandle::Dispose() {
    Context.clear();
    _onRelease.Clear();
}

void LoadingScreenManager::OnCreated() {
    Object().GetScenes().Persist(Object());
    _currentLoadingScreen = _korvalinSplashScreen;
}

std::shared_ptr<LoadingScreenHandle> LoadingScreenManager::RequireLoadingScreen(std::string context) {
    auto handle = MakeAlone<LoadingScreenHandle>(std::move(context));
    handle->OnRelease(*this, [this](const LoadingScreenHandle* released) { OnReleased(released); });
    _handles.push_back(handle);
    ShowLoadingScreen().Forget();
    return handle;
}

void LoadingScreenManager::OnReleased(const LoadingScreenHandle* handle) {
    std::erase_if(_handles, [&](const auto& held) { return held.get() == handle; });
    // With two handles held, the first release leaves the screen up and the second hides it.
    if (const auto screen = Current(); screen && _handles.empty()) screen->Hide().Forget();
}

Task<> LoadingScreenManager::ShowLoadingScreen() {
    if (const auto screen = Current()) co_await screen->Show();
}

Task<> LoadingScreenManager::ForceHideLoadingScreen() {
    // Disposing drops the manager's listener, so a late Release of such a handle does not hide the
    // screen again.
    for (const auto& handle : std::exchange(_handles, {})) handle->Dispose();
    if (const auto screen = Current()) co_await screen->Hide();
}
