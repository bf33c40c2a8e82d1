// Keeps a speech bubble beside its target: picks the side of the tip, slides the tip along it, and stays in a container.
#pragma once
#include "Canvas/RectTransform.h"
#include "UI/SdfSpeechBubble.h"

class Camera;
class Canvas;

// Which way the tip may move when the authored side can't be made to fit.
enum class SpeechBubbleTipDirection { None = 0, Vertical = 1, Horizontal = 2, Both = 3 };

// How much of its side the tip may use: all, only its own place, or the tip position range.
enum class SpeechBubbleTipPositionMode { Free, Locked, Range };

class SpeechBubblePlacement final : public Component, public ILateUpdate, public IRectListener {
public:
    static constexpr int ExecutionOrder = 2000;  // after the cameras have moved

    // A new target begins on the preferred or the roomiest side again, unless the formatting is kept.
    void ShowAtWorldPosition(const Vector3& worldPosition, bool keepFormatting = false);
    void SetTrackedTarget(Transform* target, bool keepFormatting = false);
    void ClearTrackedTarget() { _trackedTarget = nullptr; }  // the last position stays
    void Hide();

    float TipGap() const { return _tipGap; }
    void SetTipGap(float gap) { _tipGap = std::max(0.0f, gap); }
    Camera* WorldCamera() const { return _worldCamera.Lock().get(); }
    // How far the bubble had to be pushed to stay in the container.
    Vector2 TargetOffsetToFit() const { return _targetOffsetToFit; }

    void LateUpdate() override;
    void OnRectChanged() override;

protected:
    void OnCreated() override;

private:
    // One trial of a side.
    struct Placement {
        Vector2 Center{0, 0};  // in the container
        float TipPosition = 0.5f, RestPosition = 0.5f;
        float Miss = 0;  // how far the tip falls short of the target, along its side
        bool OnScreen = false;

        float TipOffRest() const { return std::abs(TipPosition - RestPosition); }
        bool IsIdeal() const;
        bool IsBetterThan(const Placement& other) const;
    };

    void Show(bool keepFormatting);
    void Reposition(bool keepFormatting);
    std::optional<Vector2> TargetInContainer() const;
    void PlaceAt(Vector2 target, bool keepFormatting);
    bool Allows(SdfSpeechBubbleTipSide side) const;
    SdfSpeechBubbleTipSide EdgeSide(Vector2 target) const;
    SdfSpeechBubbleTipSide RoomiestSide(Vector2 target) const;
    void FindCandidates(SdfSpeechBubbleTipSide start, Vector2 target);
    Vector2 TipSpan() const;
    Placement Try(SdfSpeechBubbleTipSide side, Vector2 target, bool pushBack) const;
    void Apply(SdfSpeechBubbleTipSide side, const Placement& placement);
    void MovePivotToTip(SdfSpeechBubbleTipSide side);

    Ref<SdfSpeechBubble> _bubble;
    Ref<RectTransform> _container;
    Ref<Camera> _worldCamera;  // for world positions; without it the target is a part of the interface
    bool _pivotFollowsTip = false;
    float _edgePadding = 16, _tipGap = 0;
    SpeechBubbleTipDirection _tipDirection = SpeechBubbleTipDirection::Both;
    SpeechBubbleTipPositionMode _tipPositionMode = SpeechBubbleTipPositionMode::Free;
    Vector2 _tipPositionRange{0.25f, 0.75f};
    bool _automaticDirection = false;

    std::vector<SdfSpeechBubbleTipSide> _candidates;
    Vector2 _authoredPivot{0.5f, 0.5f}, _lastSize{0, 0}, _targetOffsetToFit{0, 0};
    Ref<Canvas> _canvas;
    SdfSpeechBubbleTipSide _preferredSide = SdfSpeechBubbleTipSide::Bottom, _currentSide = SdfSpeechBubbleTipSide::Bottom;
    Ref<SceneObject> _trackedTarget;
    Vector3 _targetPosition{0, 0, 0};
    bool _isFormatted = false, _hasTarget = false;

public:
    using Serialised = Members<SpeechBubblePlacement, &SpeechBubblePlacement::_bubble, &SpeechBubblePlacement::_container,
                               &SpeechBubblePlacement::_worldCamera, &SpeechBubblePlacement::_pivotFollowsTip,
                               &SpeechBubblePlacement::_edgePadding, &SpeechBubblePlacement::_tipGap,
                               &SpeechBubblePlacement::_tipDirection, &SpeechBubblePlacement::_tipPositionMode,
                               &SpeechBubblePlacement::_tipPositionRange, &SpeechBubblePlacement::_automaticDirection>;
};
