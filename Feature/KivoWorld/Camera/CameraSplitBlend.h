#pragma once
#include "Cameras/CameraPose.h"
#include "Maths/Curve.h"
#include "Records/Members.h"
#include "Scene/Component.h"

#include <optional>

class CameraMixer;
class VirtualCamera;
struct CameraActivated;
struct CameraBlendCreated;

// Sits beside the mixer and replaces its straight blends with the world's own moves: an arc that closes in on the subject of
// a focus camera, the same arc back to the default camera, and for all else a sweep whose aim slides along the ground.
class CameraSplitBlend final : public Component, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 1000;  // writes over the mixer's pose

    void SetDefaultCamera(Ref<VirtualCamera> camera) { _defaultCamera = std::move(camera); }
    bool IsBlending() const { return _move.has_value(); }
    float SecondsRemaining() const { return _move ? std::max(_move->Duration - _move->Elapsed, 0.0f) : 0; }

    void LateUpdate() override;

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    enum class Shape { Enter, Return, Sweep };
    // What an arc goes around: an object while it exists, else a point, else where the target camera looks at the ground.
    struct Subject {
        Ref<SceneObject> Object;
        std::optional<Vector3> Point;

        std::optional<Vector3> Position(const CameraPose& target) const;
    };
    struct Move {
        Ref<VirtualCamera> Incoming;
        CameraPose From;
        float Duration = 0, Elapsed = 0;
        Shape Kind = Shape::Sweep;
        Subject Around;
        float FromSubjectDistance = 0;  // of a return
    };

    void OnBlendCreated(const CameraBlendCreated& blend);
    void OnActivated(const CameraActivated& activation);
    void ChooseShape(Move& move);
    // Each places the render camera at the part u of the move.
    bool TryEnter(const Move& move, const CameraPose& target, float u);
    void Return(const Move& move, const CameraPose& target, float u);
    void Sweep(const Move& move, const CameraPose& target, float u);
    void Place(const Vector3& position, const Quaternion& rotation);

    float _duration = 0.75f;  // unless the mixer has a custom blend for the two cameras
    Curve _easeCurve = Curve::EaseInOut(0, 0, 1, 1);

    Ref<CameraMixer> _mixer;
    Ref<VirtualCamera> _defaultCamera;
    std::optional<float> _customDuration;  // for the activation that follows
    std::optional<Move> _move;
    std::optional<Subject> _lastSubject;  // of the last enter move, for the way back

public:
    using Serialised = Members<CameraSplitBlend, &CameraSplitBlend::_duration, &CameraSplitBlend::_easeCurve>;
};
