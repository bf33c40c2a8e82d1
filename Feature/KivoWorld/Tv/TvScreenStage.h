#pragma once
#include "Assets/Asset.h"
#include "Camera/ViewUse.h"
#include "Cameras/CameraPose.h"
#include "Maths/Bounds.h"
#include "Messaging/Event.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

class Camera;
class ICameraController;
class ICameraOccluderFader;
class Material;
class Renderer;
class Sprite;
class VirtualCamera;

// A TV's screen in the world, and the camera that looks at it during a visit. The programme of a visit and the resting still
// have a material each, so neither overwrites the other.
//
// A `screenRect` is where the cabinet should appear, in fractions of the display from its lower left corner.
class TvScreenStage final : public Component {
public:
    void Construct(ICameraController& cameraController, ICameraOccluderFader& occluderFader);

    bool IsReady() const;
    CancelToken DisabledToken() { return WhileActive(); }

    // Ends when the camera has arrived; as cancelled if another camera took over meanwhile.
    Task<> EnterAsync(Rect screenRect, CancelToken token);
    void Frame(const Rect& screenRect);
    void SetImage(const Sprite& still);
    void ClearImage();
    // Releases the stage, and waits until the camera is back.
    Task<> ReturnAsync(CancelToken token);
    void Release();

    // What is on while nobody watches. Null brings back the screen's own material.
    void SetRestingImage(const Sprite* still);

    // Where a camera that looks along z stands to see all of the box within `target`, with their centres on each other.
    static Vector3 CalculatePosition(const Bounds& box, const Rect& target, const CameraLens& lens, float aspect);

    Event<> VisitReleased;

protected:
    void OnDisabled() override { Release(); }

private:
    struct Box {
        Vector3 Centre{0}, Size{1};
    };

    std::shared_ptr<Material> CopyPlaybackMaterial() const;
    void FitImage(Material& material, const Sprite& still) const;
    void PutAtRest(std::shared_ptr<Material> material);
    bool HasRestingImage() const;
    void FadeOccludersOut();
    Bounds GetWorldBounds() const;

    Ref<VirtualCamera> _camera;
    Ref<SceneObject> _frameAnchor;  // the camera looks along its forward axis
    Box _cabinetBounds;             // in the anchor's space
    Ref<Renderer> _screenRenderer;
    int _screenMaterialIndex = 1;
    Asset<Material> _playbackMaterial;
    Vector4 _screenUvTransform{-1, -1, 1, 1};
    float _screenAspect = 1.6f;

    ICameraController* _cameraController = nullptr;
    ICameraOccluderFader* _occluderFader = nullptr;

    // Of the visit.
    bool _entered = false;
    ViewUse _view;
    Ref<Camera> _renderCamera;
    std::shared_ptr<Material> _material;
    std::vector<std::shared_ptr<Material>> _originalMaterials;

    std::shared_ptr<Material> _restingMaterial, _authoredMaterial;

    using Self = TvScreenStage;

public:
    using Serialised =
        Members<Self, &Self::_camera, &Self::_frameAnchor, &Self::_cabinetBounds, &Self::_screenRenderer,
                &Self::_screenMaterialIndex, &Self::_playbackMaterial, &Self::_screenUvTransform, &Self::_screenAspect>;
};
