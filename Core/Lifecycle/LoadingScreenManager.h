#pragma once
#include "Lifecycle/AbstractLoadingScreen.h"

// Keeps the loading screen up until it is released.
class LoadingScreenHandle : public Living {
public:
    explicit LoadingScreenHandle(std::string context) : Context(std::move(context)) {}

    std::string Context;  // who needs the screen

    void Release();
    // Called at once if it is released already.
    Subscription OnRelease(const Living& owner, std::function<void(LoadingScreenHandle*)> callback);
    // Forgets who would be told.
    void Dispose();

private:
    Event<LoadingScreenHandle*> _onRelease;
    bool _released = false;
};

// Shows the loading screen while somebody needs it.
class LoadingScreenManager final : public Component {
public:
    std::shared_ptr<LoadingScreenHandle> RequireLoadingScreen(std::string context);
    Task<> ShowLoadingScreen();
    // Also while it is still needed.
    Task<> ForceHideLoadingScreen();

protected:
    void OnCreated() override;

private:
    void OnReleased(const LoadingScreenHandle* handle);
    std::shared_ptr<AbstractLoadingScreen> Current() const { return _currentLoadingScreen.Lock(); }

    Ref<AbstractSplashScreen> _korvalinSplashScreen;
    Ref<AbstractLoadingScreen> _currentLoadingScreen;
    std::vector<std::shared_ptr<LoadingScreenHandle>> _handles;

public:
    using Serialised = Members<LoadingScreenManager, &LoadingScreenManager::_korvalinSplashScreen>;
};
