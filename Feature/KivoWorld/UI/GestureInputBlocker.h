#pragma once
#include "Input/InputEvents.h"
#include "Messaging/MessageChannel.h"
#include "Scene/Component.h"

class Element;

// Covers its document while the learner drags or pinches the world, so that a finger sliding over buttons presses none.
class GestureInputBlocker final : public Component {
public:
    void Construct(ISubscriber<InputDragEvent>& drags, ISubscriber<InputPinchEvent>& pinches);
    void Show() { SetGestureActive(true); }
    void Hide() { SetGestureActive(false); }

protected:
    void OnEnabled() override;

private:
    void SetGestureActive(bool isActive);

    std::shared_ptr<Element> _blocker;
    bool _gestureActive = false;
};
