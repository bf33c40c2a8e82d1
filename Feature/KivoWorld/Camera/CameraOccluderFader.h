#pragma once
#include "Camera/ICameraOccluderFader.h"
#include "Camera/NpcOcclusionBlocker.h"
#include "Injection/EntryPoints.h"

#include <map>

class ICameraController;

class CameraOccluderFader final : public ICameraOccluderFader, public ITickable {
public:
    CameraOccluderFader(ICameraController& cameraController, const Clocks& clocks)
        : _cameraController(cameraController), _clocks(clocks) {}

    void FadeOut(SceneObject& subject, const Vector3& cameraPosition, const Bounds& subjectBounds, float minSeconds) override;
    void FadeIn(SceneObject& subject, float minSeconds) override;
    void KeepClear(std::optional<Bounds> space) override { _clearSpace = space; }
    void Tick() override;
    void Dispose();

private:
    struct FadingBlocker {
        Ref<NpcOcclusionBlocker> Blocker;
        float From = 0, To = 0;
    };

    bool IsInTheWay(const NpcOcclusionBlocker& blocker) const;
    // Somebody may walk into the foreground during a conversation, and out of it again.
    void FollowWanderers();
    // Places that the view passes on its way to a close-up.
    std::vector<Vector3> WayTo(const Vector3& cameraPosition, const Vector3& subject) const;
    // Begins a fade in which everything heads back to being shown.
    void Retarget(float minSeconds);
    void FadeAway(NpcOcclusionBlocker& blocker);
    std::shared_ptr<Material> GetFadeMaterial(const std::shared_ptr<Material>& source);

    ICameraController& _cameraController;
    const Clocks& _clocks;
    std::vector<FadingBlocker> _fading;  // those that are gone for now stay here, for the next fade to bring back
    std::map<std::shared_ptr<Material>, std::shared_ptr<Material>> _fadeMaterials;
    Ref<SceneObject> _subject;
    std::optional<Bounds> _clearSpace;
    Vector3 _cameraPosition{0};
    Bounds _subjectBounds;
    std::vector<Ref<NpcOcclusionBlocker>> _wanderers;  // but for the subject
    float _minSeconds = 0, _elapsed = 0;
    float _progress = 1;  // 1 is idle
};
