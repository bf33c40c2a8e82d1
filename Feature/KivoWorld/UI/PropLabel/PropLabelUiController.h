#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Input/InputEvents.h"
#include "Messaging/MessageChannel.h"
#include "Pooling/IPoolable.h"
#include "Scene/Component.h"

class Clocks;
class Documents;
class ICameraController;
class IDialogueLineLookup;
class IHintManager;
class PropLabelView;

// Shows the name of a prop over it for a moment. It goes early at the next tap, a drag or a conversation, and stays while a hint
// is open.
class PropLabelUiController final : public Component, public IPoolable, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 2000;  // after the camera has moved

    void Construct(ICameraController& cameras, IDialogueLineLookup& lines, IHintManager& hints, ISubscriber<InputTapEvent>& taps,
                   ISubscriber<InputDragEvent>& drags, ISubscriber<DialogueStartedSignal>& dialogueStarted, Documents& documents,
                   const Clocks& clocks);

    void Show(const std::string& lineId, SceneObject& anchor, Vector3 anchorOffset);
    void Hide(bool immediate);

    void OnGetFromPool() override { Hide(true); }
    void OnReturnToPool() override { Hide(true); }
    void LateUpdate() override;

private:
    PropLabelView& View() const;
    bool TryPlace();

    float _displaySeconds = 2;

    ICameraController* _cameras = nullptr;
    IDialogueLineLookup* _lines = nullptr;
    IHintManager* _hints = nullptr;
    Documents* _documents = nullptr;
    const Clocks* _clocks = nullptr;

    Ref<SceneObject> _anchor;
    Vector3 _anchorOffset{0};
    bool _isShowing = false;
    float _remainingSeconds = 0;
    std::int64_t _shownFrame = -1, _dismissFrame = -1;

public:
    using Serialised = Members<PropLabelUiController, &PropLabelUiController::_displaySeconds>;
};
