#pragma once
#include "Maths/Vector.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Scene/Component.h"
#include "Tasks/Lifetime.h"
#include "UI/Guidance/UiElement.h"

class AbstractPoiView;
class Documents;
class ICameraController;
class IUiVisibilityCoordinator;

// Keeps the view on its object over the object's place in the world, for as long as markers are wanted at all.
class AbstractPoiUiController : public Component, public IPoolable, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 2000;  // after the camera has moved

    void Construct(ICameraController& cameras, IUiVisibilityCoordinator& visibility,
                   ISubscriber<UiVisibilityChangedSignal>& visibilityChanges, Documents& documents);

    void OnGetFromPool() override { Initialize(); }
    void OnReturnToPool() override { Deinitialize(); }
    void LateUpdate() override;

protected:
    void OnStarted() override { Initialize(); }
    void OnDestroyed() override { Deinitialize(); }

    virtual void OnTapped() = 0;
    virtual void OnDeinitialized() {}

    AbstractPoiView& View() const;
    bool IsShown() const;
    // In pixels from the bottom left; z is the distance in front of the camera. Nothing between scenes.
    std::optional<Vector3> ScreenPoint() const;

private:
    void Initialize();
    void Deinitialize();

    ICameraController* _cameras = nullptr;
    IUiVisibilityCoordinator* _visibility = nullptr;
    ISubscriber<UiVisibilityChangedSignal>* _visibilityChanges = nullptr;
    Documents* _documents = nullptr;
    Lifetime _use{*this};
    bool _isInitialized = false;
};
