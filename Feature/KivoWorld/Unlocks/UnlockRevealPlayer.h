#pragma once
#include "Camera/ViewUse.h"
#include "Messaging/MessageChannel.h"
#include "Tasks/Task.h"

class ICameraController;
class IPostDialogueGate;
class TimelineDirector;
class UnlockGlowTarget;
class VirtualCamera;
struct DialogueStartedSignal;

// What all reveals share: the camera goes there, a timeline plays, the camera stays for a moment and is given back.
// A step whose director or camera is missing does nothing.
class UnlockRevealPlayer final : public Living {
public:
    // Without the gate and the subscriber, conversations make no difference.
    UnlockRevealPlayer(Ref<TimelineDirector> director, Ref<VirtualCamera> unlockCamera, ICameraController& cameraController,
                       float holdSeconds, const IPostDialogueGate* gate = nullptr,
                       ISubscriber<DialogueStartedSignal>* dialogueStarted = nullptr);

    bool HasDirector() const { return bool(_director); }
    void PoseAtFirstFrame();
    // Of the timeline's first glow track.
    void BindGlowTarget(UnlockGlowTarget* target);
    void ClearGlowTarget();

    Task<> WaitForConversationAsync(CancelToken token);
    // A conversation that starts meanwhile ends the wait for the blend.
    Task<> FocusCameraAsync(CancelToken token);
    // Cancelling doesn't stop the director.
    Task<> PlayTimelineAsync(CancelToken token);
    // A camera that has taken over meanwhile is left alone.
    Task<> HoldAndResetCameraAsync(CancelToken token);
    // After a cancelled reveal: stops the timeline, and gives the camera back unless a conversation runs.
    void Abort();

private:
    bool IsInConversation() const;

    const Ref<TimelineDirector> _director;
    const Ref<VirtualCamera> _unlockCamera;
    ICameraController& _cameraController;
    const float _holdSeconds;
    const IPostDialogueGate* _gate;
    ISubscriber<DialogueStartedSignal>* _dialogueStarted;
    ViewUse _view;
};
