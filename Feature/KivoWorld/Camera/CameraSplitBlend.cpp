/*
 * Moves the render camera along a path of its own when its mixer goes from one virtual camera to
 * another. OnBlendCreated notes a custom duration, OnActivated then starts a Move from the present
 * pose, and LateUpdate places the camera until the move is over. An enter move leaves _lastSubject
 * behind, which the next blend to the default camera uses up to go back around the same subject.
 */
#include "Camera/CameraSplitBlend.h"

#include "Camera/MathUtils.h"
#include "Cameras/CameraMixer.h"
#include "Cameras/VirtualCameras.h"
#include "Common/Errors.h"
#include "Display/Camera.h"
#include "Foundation/KivoWorldLog.h"
#include "Runtime/Engine.h"

std::optional<Vector3> CameraSplitBlend::Subject::Position(const CameraPose& target) const {
    if (Object) return Object->GetTransform().Position();
    return Point ? Point : MathUtils::TryProjectToGround(target.Position, target.Rotation);
}

void CameraSplitBlend::OnCreated() {
    _mixer = Object().Find<CameraMixer>();
    if (!_mixer) throw InvalidOperation(Object().Name + ": a CameraSplitBlend needs a CameraMixer on its object");
}

void CameraSplitBlend::OnEnabled() {
    auto& cameras = GetEngine().Get<VirtualCameras>();
    cameras.BlendCreated.Subscribe(WhileActive(), [this](const auto& blend) { OnBlendCreated(blend); });
    cameras.Activated.Subscribe(WhileActive(), [this](const auto& activation) { OnActivated(activation); });
}

void CameraSplitBlend::OnBlendCreated(const CameraBlendCreated& blend) {
    if (_mixer != blend.Mixer) return;
    // Cleared first, so that a duration left from an earlier blend doesn't pass to this one.
    _customDuration.reset();
    if (blend.Mixer.FindCustomBlend(blend.From.Name(), blend.To.Name())) _customDuration = blend.Duration;
}

void CameraSplitBlend::OnActivated(const CameraActivated& activation) {
    if (_mixer != activation.Mixer) return;
    const float duration = std::exchange(_customDuration, std::nullopt).value_or(_duration);
    if (activation.IsCut) {
        // After a cut there is no arc to retrace, so a return from there sweeps.
        _lastSubject.reset();
        _move.reset();
        return;
    }
    // From where the render camera is, which may be in the middle of another move.
    _move = Move{
        .Incoming = activation.Incoming, .From = {GetTransform().Position(), GetTransform().Rotation()}, .Duration = duration};
    if (const auto* output = Object().Find<Camera>()) _move->From.Lens.FieldOfView = output->FieldOfView();
    ChooseShape(*_move);
    KivoWorldLog.Debug("Camera blend toward '" + activation.Incoming.Name() + "' started");
}

void CameraSplitBlend::ChooseShape(Move& move) {
    if (!_defaultCamera) return;
    // Any camera but the default one counts as a close-up. The way back is an arc only if an enter
    // move left a subject; otherwise, and without a default camera, the move stays a sweep.
    if (move.Incoming != _defaultCamera) {
        move.Kind = Shape::Enter;
        move.Around.Object = move.Incoming->LookAt();
    } else if (const auto subject = std::exchange(_lastSubject, std::nullopt)) {
        move.Kind = Shape::Return;
        move.Around = *subject;
        move.FromSubjectDistance = Distance(move.From.Position, *subject->Position(move.From));
    }
}

void CameraSplitBlend::LateUpdate() {
    if (!_move) return;
    const auto incoming = _move->Incoming.Lock();
    if (!incoming) return _move.reset();

    Move& move = *_move;
    move.Elapsed += GetEngine().Get<Clocks>().Delta();
    const CameraPose target = incoming->Pose();
    const float u = move.Duration > 0 ? _easeCurve.At(Clamp01(move.Elapsed / move.Duration)) : 1;

    // The order matters: an enter move that finds no pose becomes a sweep for good, and the last
    // of these lines still places it in the same frame.
    if (move.Kind == Shape::Enter && !TryEnter(move, target, u)) move.Kind = Shape::Sweep;
    if (move.Kind == Shape::Return) Return(move, target, u);
    if (move.Kind == Shape::Sweep) Sweep(move, target, u);
    if (auto* output = Object().Find<Camera>())
        output->SetPerspective(Mix(move.From.Lens.FieldOfView, target.Lens.FieldOfView, Clamp01(u)));

    // The mixer may blend for longer than the move. Ending before it would let its own blend show,
    // so the pose is held at the target until both are done.
    if (move.Elapsed < move.Duration || (_mixer && _mixer->IsBlending())) return;
    _move.reset();
    KivoWorldLog.Debug("Camera blend toward '" + incoming->Name() + "' finished");
}

bool CameraSplitBlend::TryEnter(const Move& move, const CameraPose& target, float u) {
    const auto subject = move.Around.Position(target);
    const auto pose = subject ? MathUtils::TryCloseIn(*subject, move.From, target, u) : std::nullopt;
    if (!pose) return false;
    Place(pose->Position, pose->Rotation);
    // The point is kept beside the object, so the way back has a centre even if the object is gone
    // by then.
    _lastSubject = Subject{move.Around.Object, subject};
    return true;
}

void CameraSplitBlend::Return(const Move& move, const CameraPose& target, float u) {
    const Vector3 subject = *move.Around.Position(target);  // a remembered subject always has a point
    const auto onArc = [&](const Quaternion& rotation, float part) {
        return MathUtils::GetArcPosition(subject, move.FromSubjectDistance, rotation, target.Position, target.Rotation, part);
    };
    const Quaternion rotation = Mix(move.From.Rotation, target.Rotation, u);
    // The arc need not start exactly where the view is, so the gap between the two is added and
    // fades out: at u 0 the sum is From.Position, at 0.5 half the gap is left, at 1 none.
    Place(onArc(rotation, u) + (move.From.Position - onArc(move.From.Rotation, 0)) * (1 - u), rotation);
}

void CameraSplitBlend::Sweep(const Move& move, const CameraPose& target, float u) {
    const Vector3 position = Mix(move.From.Position, target.Position, Clamp01(u));
    const auto fromLookPoint = MathUtils::TryProjectToGround(move.From.Position, move.From.Rotation);
    const auto toLookPoint = MathUtils::TryProjectToGround(target.Position, target.Rotation);

    Quaternion aim = target.Rotation;
    if (fromLookPoint && toLookPoint) {
        const Vector3 direction = Mix(*fromLookPoint, *toLookPoint, Clamp01(u)) - position;
        // Within 0.01 of the look point the direction means little, so the target's rotation
        // stays.
        if (Dot(direction, direction) > 0.0001f) aim = LookRotation(direction, target.Rotation * Axis::Up);
    }
    // Starts at the old rotation and ends at the target's, whatever aim is. The aim counts most
    // midway, with about a quarter at u 0.5.
    Place(position, Mix(move.From.Rotation, Mix(aim, target.Rotation, u), u));
}

void CameraSplitBlend::Place(const Vector3& position, const Quaternion& rotation) {
    GetTransform().SetPosition(position);
    GetTransform().SetRotation(rotation);
}
