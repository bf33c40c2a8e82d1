#pragma once
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Records/Members.h"
#include "UI/Greeting/GreetingIndicatorView.h"

class Documents;
class ICameraController;
class NpcController;

// Keeps a greeting over a character's head while the camera shows the overview. Tapping it is like tapping the character.
class GreetingIndicatorUIController final : public Component, public IPoolable, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 2000;  // after the camera has moved

    void Construct(const ICameraController& camera, const Documents& documents,
                   IPublisher<ExternalInteractionRequestedSignal>& interactionRequested);

    void Show(NpcController& npcController, const std::string& text);

    void OnGetFromPool() override;
    void OnReturnToPool() override;
    void LateUpdate() override;

private:
    void Place();

    Ref<GreetingIndicatorView> _view;

    const ICameraController* _camera = nullptr;
    const Documents* _documents = nullptr;
    IPublisher<ExternalInteractionRequestedSignal>* _interactionRequested = nullptr;
    Ref<NpcController> _npcController;
    Lifetime _use{*this};

public:
    using Serialised = Members<GreetingIndicatorUIController, &GreetingIndicatorUIController::_view>;
};
