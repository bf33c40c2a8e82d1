/*
 * Fades out what stands between a camera and its subject, and brings it back afterwards. FadeOut
 * and FadeIn only set the ends of a fade in _fading; both pass through Retarget, which starts from
 * the present fade values, so an interrupted fade doesn't jump. Tick moves all entries along one
 * shared _progress and, once that has reached 1, watches the wanderers for as long as there is a
 * subject.
 */
#include "Camera/CameraOccluderFader.h"

#include "Camera/ICameraController.h"
#include "Camera/MathUtils.h"
#include "Display/Camera.h"
#include "Maths/Numbers.h"
#include "Scene/Scenes.h"

namespace {

constexpr int PlacesOnTheWay = 24;
constexpr float RoomForTheView = 1;  // to all sides of it
constexpr float WandererFadeSeconds = 0.3f;

std::vector<NpcOcclusionBlocker*> LiveBlockers(const Scenes& scenes) {
    std::vector<NpcOcclusionBlocker*> live;
    for (const auto& scene : scenes.All())
        for (const SceneObject* root : scene->Roots())
            for (auto* blocker : root->FindAllBelow<NpcOcclusionBlocker>())
                if (blocker->IsActive()) live.push_back(blocker);
    return live;
}

// Either may be the parent, so a blocker on a part of the subject stays visible, and so does one
// on an object that holds the subject.
bool BelongTogether(const SceneObject& a, const SceneObject& b) { return &a == &b || a.IsBelow(b) || b.IsBelow(a); }

}  // namespace

void CameraOccluderFader::FadeOut(SceneObject& subject, const Vector3& cameraPosition, const Bounds& subjectBounds,
                                  float minSeconds) {
    _subject = subject;
    _cameraPosition = cameraPosition;
    _subjectBounds = subjectBounds;
    _wanderers.clear();
    // Must come before the loop: it sends all entries back to 0, and FadeAway then raises those
    // that are in the way this time to 1.
    Retarget(minSeconds);
    const auto way = WayTo(cameraPosition, subjectBounds.Centre());
    for (auto* blocker : LiveBlockers(subject.GetScenes())) {
        if (BelongTogether(blocker->Object(), subject)) continue;
        if (blocker->IsWanderer()) _wanderers.emplace_back(*blocker);
        const auto isPassed = [&](const Vector3& place) {
            return blocker->StandsIn(Bounds::Around(place, Vector3(RoomForTheView)));
        };
        if (IsInTheWay(*blocker) || std::ranges::any_of(way, isPassed)) FadeAway(*blocker);
    }
}

// Judges only the end of the move, not the way to it. A wanderer that FadeOut faded just for
// standing on the way is therefore brought back by FollowWanderers once that fade is done.
bool CameraOccluderFader::IsInTheWay(const NpcOcclusionBlocker& blocker) const {
    return blocker.Hides(_cameraPosition, _subjectBounds) || blocker.LoomsBefore(_cameraPosition, _subjectBounds.Centre()) ||
           (_clearSpace && blocker.StandsIn(*_clearSpace));
}

void CameraOccluderFader::FollowWanderers() {
    std::vector<FadingBlocker> changes;
    for (const auto& wanderer : _wanderers)
        if (const auto blocker = wanderer.Lock(); blocker && blocker->IsActive())
            if (const bool isInTheWay = IsInTheWay(*blocker); isInTheWay != (blocker->Fade() > 0))
                changes.push_back({wanderer, blocker->Fade(), float(isInTheWay)});
    if (changes.empty()) return;

    // The shared progress restarts at 0, so entries that have arrived must start from where they
    // ended. One that went from 0 to 1 would otherwise jump back to 0 and fade again.
    for (FadingBlocker& entry : _fading) entry.From = entry.To;
    for (const FadingBlocker& change : changes) {
        // Each blocker keeps a single entry, or two would set its fade in turn.
        std::erase_if(_fading, [&](const FadingBlocker& entry) { return entry.Blocker == change.Blocker; });
        _fading.push_back(change);
    }
    _minSeconds = WandererFadeSeconds;
    _elapsed = _progress = 0;
}

std::vector<Vector3> CameraOccluderFader::WayTo(const Vector3& cameraPosition, const Vector3& subject) const {
    const Camera* view = _cameraController.RenderCamera();
    if (!view) return {};
    const CameraPose from{view->GetTransform().Position(), view->GetTransform().Rotation()};
    const CameraPose target{cameraPosition, LookRotation(subject - cameraPosition)};
    std::vector<Vector3> way;
    for (int i = 1; i <= PlacesOnTheWay; ++i)
        if (const auto pose = MathUtils::TryCloseIn(subject, from, target, float(i) / PlacesOnTheWay))
            way.push_back(pose->Position);
    return way;
}

void CameraOccluderFader::FadeIn(SceneObject& subject, float minSeconds) {
    // A late call for an earlier subject must not end the fade of the present one.
    if (_subject != subject) return;
    _subject = {};
    _wanderers.clear();
    Retarget(minSeconds);
}

void CameraOccluderFader::Retarget(float minSeconds) {
    for (FadingBlocker& entry : _fading) entry = {entry.Blocker, entry.Blocker ? entry.Blocker->Fade() : 0, 0};
    _minSeconds = minSeconds;
    _elapsed = _progress = 0;
}

void CameraOccluderFader::FadeAway(NpcOcclusionBlocker& blocker) {
    // A known entry keeps the From that Retarget gave it: one caught at 0.6 goes on from 0.6 to 1.
    const auto known = std::ranges::find(_fading, Ref(blocker), &FadingBlocker::Blocker);
    if (known != _fading.end())
        known->To = 1;
    else
        _fading.push_back({blocker, blocker.Fade(), 1});
}

void CameraOccluderFader::Tick() {
    if (_progress >= 1 && _subject) FollowWanderers();
    if (_progress >= 1) return;
    // What is left of the fade is spread over the time that is left, so it lands with the camera even if that changes its plans.
    const float seconds = _clocks.Delta();
    _elapsed += seconds;
    const float remaining = _cameraController.MoveSecondsRemaining(_minSeconds, _elapsed);
    // The frame's own time is added back, as remaining is what is left after it. With 0.3 s to go
    // and frames of 0.1 s the parts are 0.1/0.3 and 0.1/0.2, so progress goes 0.33, 0.67, and then
    // 1 as nothing remains.
    _progress = remaining <= 0 ? 1 : Clamp01(Mix(_progress, 1, seconds / (remaining + seconds)));

    std::erase_if(_fading, [](const FadingBlocker& entry) { return !entry.Blocker || !entry.Blocker->IsActive(); });
    const float eased = glm::smoothstep(0.0f, 1.0f, _progress);
    for (const FadingBlocker& entry : _fading)
        entry.Blocker->SetFade(Mix(entry.From, entry.To, eased), [this](const auto& source) { return GetFadeMaterial(source); });

    if (_progress < 1) return;
    std::erase_if(_fading, [](const FadingBlocker& entry) { return entry.To <= 0; });
    // The map holds on to the sources as well as to the copies, so it is emptied once no fade
    // needs them.
    if (_fading.empty()) _fadeMaterials.clear();
}

void CameraOccluderFader::Dispose() {
    for (const FadingBlocker& entry : std::exchange(_fading, {}))
        if (entry.Blocker) entry.Blocker->ClearFade();
    _fadeMaterials.clear();
}

std::shared_ptr<Material> CameraOccluderFader::GetFadeMaterial(const std::shared_ptr<Material>& source) {
    auto& copy = _fadeMaterials[source];
    if (copy) return copy;
    copy = std::make_shared<Material>(*source);
    copy->Name = source->Name + " (Occluder Fade)";
    // Set on the copy alone, as other objects may share the source.
    copy->Enable(NpcOcclusionBlocker::FadeKeyword);
    return copy;
}
