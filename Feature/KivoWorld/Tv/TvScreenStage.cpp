/*
 * Moves the camera to a TV and swaps the material on its screen for the length of a visit.
 * EnterAsync saves the renderer's materials, puts the visit's own material in, frames the cabinet
 * and takes the view; SetImage and ClearImage then touch only that material. Release undoes all of
 * it, and ReturnAsync also waits for the camera. A resting still may change at any time: during a
 * visit it goes into the saved materials, so that Release brings it out.
 */
#include "Tv/TvScreenStage.h"

#include "Camera/ICameraController.h"
#include "Camera/ICameraOccluderFader.h"
#include "Cameras/VirtualCamera.h"
#include "Common/Errors.h"
#include "Display/Camera.h"
#include "Display/Renderer.h"
#include "Display/Sprite.h"
#include "Display/Texture.h"
#include "Loop/Waits.h"
#include "Scene/SceneObject.h"

namespace {

constexpr PropertyName BaseMapId = "_BaseMap", ImageFitId = "_ImageFit", ScreenUvTransformId = "_ScreenUvTransform";
constexpr float OccluderFadeMinSeconds = 0.1f;
constexpr std::uint32_t OpaqueBlack = 0xff000000;

}  // namespace

void TvScreenStage::Construct(ICameraController& cameraController, ICameraOccluderFader& occluderFader) {
    _cameraController = &cameraController;
    _occluderFader = &occluderFader;
}

bool TvScreenStage::IsReady() const { return IsActive() && _camera && _frameAnchor && _screenRenderer && _playbackMaterial; }

Task<> TvScreenStage::EnterAsync(Rect screenRect, CancelToken token) {
    token.ThrowIfCancelled();
    if (!IsReady() || !_cameraController->RenderCamera())
        throw InvalidOperation("TV stage is missing its display or camera wiring");

    _renderCamera = _cameraController->RenderCamera();
    // Set before the first wait, so that Release can undo a visit whose wait was cancelled or
    // failed.
    _entered = true;
    _originalMaterials = _screenRenderer->Materials();
    // The picture stays as it is while the camera moves in.
    _material = HasRestingImage() ? std::make_shared<Material>(*_restingMaterial) : CopyPlaybackMaterial();
    if (!HasRestingImage()) ClearImage();
    _screenRenderer->SetMaterial(_material, _screenMaterialIndex);

    Frame(screenRect);
    // Frame fades only while this visit holds the view, which is not taken until below, so the
    // first fade is asked for here.
    FadeOccludersOut();
    _camera->DropDamping();
    _view = _cameraController->FocusOnObject(*_camera.Lock());
    co_await _cameraController->WaitForBlendAsync(_view, token);
    _view.ThrowIfCancelled();
}

void TvScreenStage::Frame(const Rect& screenRect) {
    if (!IsReady() || !_cameraController->RenderCamera()) return;
    const Transform& anchor = _frameAnchor->GetTransform();
    const Vector3 scale = anchor.LossyScale();
    // The box is scaled but not rotated: it stays in the anchor's axes, and Frame turns the
    // finished offset instead. The absolute value keeps the size positive when a mirrored parent
    // makes the scale negative.
    const auto box = Bounds::Around(_cabinetBounds.Centre * scale, glm::abs(_cabinetBounds.Size * scale) / 2.f);
    const Vector2 pixels = _cameraController->RenderCamera()->GetView().Pixels();

    const Vector3 offset = CalculatePosition(box, screenRect, _camera->Lens(), pixels.x / pixels.y);
    _camera->GetTransform().SetPosition(anchor.Position() + anchor.Rotation() * offset);
    _camera->GetTransform().SetRotation(anchor.Rotation());
    if (_entered && _view.Lasts()) FadeOccludersOut();
}

// Takes the field of view as the vertical one, in degrees. With 90 degrees and an aspect of 2,
// halfView is (2, 1). A target centred on (0.75, 0.5) with size (0.5, 1) gives slope (1, 0). A box
// at the origin with extents (1, 1, 0.5) then needs max(1.5, 1) before its front face, so the
// distance to its centre is 2 and the camera stands at (-2, 0, -2).
Vector3 TvScreenStage::CalculatePosition(const Bounds& box, const Rect& target, const CameraLens& lens, float aspect) {
    // Half of the view's size, and the way from its middle to the target's, both at a distance of 1.
    const Vector2 halfView = Vector2(aspect, 1) * std::tan(glm::radians(lens.FieldOfView) / 2);
    const Vector2 slope = (target.Centre() * 2.f - 1.f) * halfView;

    // Off the middle, perspective shifts the box's front face outwards, which takes room too.
    const Vector3 extents = box.Extents();
    const Vector2 needed = (Vector2(extents) + glm::abs(slope * extents.z)) / (target.Size() * halfView);
    // The near plane is a lower limit, so that a tiny box is not cut off at its front face.
    const float distance = extents.z + std::max({needed.x, needed.y, lens.Near});
    return box.Centre() - Vector3(slope, 1) * distance;
}

void TvScreenStage::SetImage(const Sprite& still) {
    // Outside a visit there is no material to draw on, and the still is ignored.
    if (_material) FitImage(*_material, still);
}

void TvScreenStage::ClearImage() {
    if (!_material) return;
    _material->SetTexture(BaseMapId, std::make_shared<Texture>(Picture(1, 1, OpaqueBlack)));
    _material->SetVector(ImageFitId, {1, 1, 0, 0});
}

Task<> TvScreenStage::ReturnAsync(CancelToken token) {
    // Asked before Release, which clears the flag and gives the view back. If another camera
    // already had the view, there is no way back to wait for.
    const bool hadTheView = _entered && _view.Lasts();
    Release();
    if (!hadTheView) co_return;
    // Whoever takes the view now needn't wait for the way back.
    co_await Quietly(WaitUntil([this] { return !_cameraController->IsTransitioning(); },
                               CancelSource({token, _cameraController->UntilTaken()})));
    // The wait ends in the same way for a cancelled token and for a view that was taken; only the
    // first is passed on to the caller.
    token.ThrowIfCancelled();
}

void TvScreenStage::Release() {
    // Makes repeated calls harmless: ReturnAsync and OnDisabled may both come here, but
    // VisitReleased is raised once for each visit.
    if (!std::exchange(_entered, false)) return;
    if (_screenRenderer) _screenRenderer->SetMaterials(_originalMaterials);
    _originalMaterials.clear();
    _material.reset();

    _cameraController->GiveBack(_view);
    _occluderFader->FadeIn(Object(), OccluderFadeMinSeconds);
    // Raised last, when the stage holds nothing of the visit any more, so a listener may enter it
    // again.
    VisitReleased.Raise();
}

void TvScreenStage::SetRestingImage(const Sprite* still) {
    if (!_screenRenderer || !_playbackMaterial) return;
    if (!still) {
        if (!_restingMaterial) return;
        // The material is kept for the next still; without its texture, HasRestingImage says no.
        _restingMaterial->Remove(BaseMapId);
        return PutAtRest(_authoredMaterial);
    }
    if (!_restingMaterial) {
        // During a visit the renderer carries the visit's material, so the screen's own one has to
        // come from the saved list.
        _authoredMaterial = _entered ? _originalMaterials.at(std::size_t(_screenMaterialIndex))
                                     : _screenRenderer->GetMaterial(_screenMaterialIndex);
        _restingMaterial = CopyPlaybackMaterial();
    }
    // Must come before FitImage, which sets the texture and thereby makes HasRestingImage true;
    // the material would then never reach the screen.
    if (!HasRestingImage()) PutAtRest(_restingMaterial);
    FitImage(*_restingMaterial, *still);
}

// During a visit it appears when that ends.
void TvScreenStage::PutAtRest(std::shared_ptr<Material> material) {
    if (_entered)
        _originalMaterials.at(std::size_t(_screenMaterialIndex)) = std::move(material);
    else
        _screenRenderer->SetMaterial(std::move(material), _screenMaterialIndex);
}

std::shared_ptr<Material> TvScreenStage::CopyPlaybackMaterial() const {
    // A copy, so that pictures and vectors set on this screen don't change the shared asset.
    auto copy = std::make_shared<Material>(*_playbackMaterial);
    copy->SetVector(ScreenUvTransformId, _screenUvTransform);
    return copy;
}

// The still covers the screen: the fit is the part of its width and height that is seen.
void TvScreenStage::FitImage(Material& material, const Sprite& still) const {
    const float aspect = still.Area().Width / still.Area().Height;
    material.SetTexture(BaseMapId, still.Texture());
    // On a screen of 1.6, a still of 3.2 gives (0.5, 1), half of its width, and one of 0.8 gives
    // (1, 0.5), half of its height.
    material.SetVector(ImageFitId, {std::min(_screenAspect / aspect, 1.f), std::min(aspect / _screenAspect, 1.f), 0, 0});
}

bool TvScreenStage::HasRestingImage() const { return _restingMaterial && _restingMaterial->GetTexture(BaseMapId); }

void TvScreenStage::FadeOccludersOut() {
    _occluderFader->FadeOut(Object(), _camera->GetTransform().Position(), GetWorldBounds(), OccluderFadeMinSeconds);
}

Bounds TvScreenStage::GetWorldBounds() const {
    return Bounds::Around(_cabinetBounds.Centre, _cabinetBounds.Size / 2.f).Transformed(_frameAnchor->GetTransform().ToWorld());
}
