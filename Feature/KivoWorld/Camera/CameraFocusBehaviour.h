#pragma once
#include "Camera/ViewUse.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"

#include <functional>

class Clocks;
class ICameraController;
class ICameraOccluderFader;
class VirtualCamera;

// Gives a tapped thing its close-up, fades what stands in the way, and hands the view back when the focus ends.
class CameraFocusBehaviour final : public Component, public IInteractionBehaviour {
public:
    using FramedBounds = std::function<Bounds()>;

    void Construct(ICameraController& cameraController, ICameraOccluderFader& occluderFader, const Clocks& clocks);

    void OnInteract() override;
    // True unless somebody else had already brought the overview back.
    bool OnDeinteract() override;

    // False from a focus until just before the camera arrives. Conversations wait for it.
    bool IsSettled() const { return _isSettled; }
    // While in focus, the camera keeps its place around this object as the anchor turns. May be empty.
    void SetPoseAnchor(Ref<SceneObject> anchor) { _poseAnchor = std::move(anchor); }
    // Keeps the close-up for at least that long from now, even if the focus ends sooner.
    void RequestDeinteractHold(float holdSeconds);

    // Shows the object through another camera for a while. What hides the framed bounds fades as well.
    void FocusAlternate(VirtualCamera& camera, const FramedBounds& framedBounds = {});
    void RestoreFocus();

protected:
    void OnCreated() override;
    void OnDisabled() override;

private:
    // A camera, and the local position that it goes back to after use.
    struct Shot {
        Ref<VirtualCamera> Camera;
        Vector3 Home{0};

        void GoHome() const;
    };

    void Focus(const Shot& shot, const FramedBounds& framedBounds = {});
    void StopSequences();
    void EndAlternateFocus();
    void Release();
    void OnViewLost();
    bool PlaceAtAnchor(const Shot& shot);
    void FadeOccludersOut(const Vector3& cameraPosition, std::optional<Bounds> framedBounds);
    void FadeOccludersIn();
    Task<> Settle(CancelToken token);
    Task<> PinPose(Shot shot, CancelToken token);
    Task<> ReleaseAfter(double seconds, CancelToken token);

    Ref<VirtualCamera> _focusCamera;  // without one, a tap changes nothing
    float _establishSeconds = 0.5f;   // the move counts as lasting at least this long
    float _settleLeadSeconds = 0.2f;  // settled this long before it ends
    float _occluderFadeMinSeconds = 0.5f;
    float _occluderSubjectInset = 0.1f;  // of the object's height, at its top and its foot: these may stay hidden

    ICameraController* _cameraController = nullptr;
    ICameraOccluderFader* _occluderFader = nullptr;
    const Clocks* _clocks = nullptr;

    Shot _main, _alternate;
    Ref<SceneObject> _poseAnchor;
    Lifetime _sequence{*this};  // settling or a delayed release
    Lifetime _pin{*this};
    ViewUse _view;
    CancelCallback _onViewLost;
    double _earliestReleaseTime = 0;
    bool _isAlternateLive = false, _isInteracting = false, _hasFadedOccluders = false, _isSettled = true;

public:
    using Serialised = Members<CameraFocusBehaviour, &CameraFocusBehaviour::_focusCamera,
                               &CameraFocusBehaviour::_establishSeconds, &CameraFocusBehaviour::_settleLeadSeconds,
                               &CameraFocusBehaviour::_occluderFadeMinSeconds, &CameraFocusBehaviour::_occluderSubjectInset>;
};
