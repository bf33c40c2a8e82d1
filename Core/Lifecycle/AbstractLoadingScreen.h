#pragma once
#include "Common/UniqueTaskora.h"
#include "Scene/Component.h"

// A full-screen curtain. Subclasses bring the two animations.
class AbstractLoadingScreen : public Component {
public:
    // Each runs once, however often it is called; showing breaks off a hide.
    UniqueTaskora::Pointer Show();
    Task<> Hide();
    void CancelHide();

protected:
    virtual Task<> AnimateShow();
    virtual Task<> AnimateHide(CancelToken token);

    void OnEnabled() override;
    void OnDestroyed() override { CancelHide(); }

private:
    UniqueTaskora::Pointer _showTask, _hideTask;
    std::optional<CancelSource> _hideCancellation;
    int _shows = 0;
};

class AbstractSplashScreen : public AbstractLoadingScreen {};
class LoadingScreen : public AbstractLoadingScreen {};
