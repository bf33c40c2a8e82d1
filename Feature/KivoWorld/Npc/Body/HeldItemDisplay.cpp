/*
 * Shows the sprite of the item being handed over at the character's hand. ShowAsync loads it,
 * SetItemVisible says whether it may be seen, and LateUpdate follows the driver's held-item phase
 * to enable, scale and place it, or to clear it once the hand lets go. Clear is the shared way
 * back to nothing, and it raises _generation so that a load still under way drops its result.
 */
#include "Npc/Body/HeldItemDisplay.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Display/SpriteRenderer.h"
#include "Foundation/KivoWorldLog.h"
#include "Inventory/InventoryDsl.h"
#include "Loop/Waits.h"
#include "Maths/Numbers.h"
#include "Npc/Body/CharacterAnimationDriver.h"
#include "Scene/SceneObject.h"
#include "Tasks/Quietly.h"

namespace {

// Going from Giving to GivingHeld keeps the item in the hand, but going from Giving to None lets
// it go. Leaving PuttingAway or GivingHeld always does.
bool HasLetGo(HeldItemPhase before, HeldItemPhase now) {
    if (before == now) return false;
    if (before == HeldItemPhase::Giving) return now != HeldItemPhase::GivingHeld;
    return before == HeldItemPhase::PuttingAway || before == HeldItemPhase::GivingHeld;
}

}  // namespace

void HeldItemDisplay::Construct(ICameraController& cameraController, IInventorySpriteRegistry& spriteRegistry,
                                const Clocks& clocks) {
    _cameraController = &cameraController;
    _spriteRegistry = &spriteRegistry;
    _clocks = &clocks;
}

void HeldItemDisplay::OnCreated() {
    const std::string& name = Object().Name;
    // Returning here leaves the driver unset, and LateUpdate then does nothing.
    if (!_spriteRenderer) return KivoWorldLog.Error("No _spriteRenderer assigned on the HeldItemDisplay of " + name);
    _animationDriver = Object().FindBelow<CharacterAnimationDriver>();
    if (!_animationDriver) return KivoWorldLog.Error("Missing CharacterAnimationDriver on " + name);
    _anchor = _animationDriver->ResolveHeldItemAnchor();
    if (!_anchor) KivoWorldLog.Error("No held item anchor on " + name + ": expected a HeldItemAnchor or a prop_L_00_jnt bone");
}

Task<> HeldItemDisplay::ShowAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors, CancelToken token) {
    Clear();
    if (!_spriteRenderer) co_return;
    // Read after Clear, which raises the number; read before, it would never match.
    const int generation = _generation;
    const auto sprite = co_await _spriteRegistry->ResolveSpriteAsync(itemKey, descriptors, token);
    if (!sprite) {
        KivoWorldLog.Warning("No sprite for '" + itemKey + "' (" + InventoryDsl::EncodeCanonicalDescriptorKey(descriptors) + ")");
        co_return;
    }
    // Another ShowAsync or a Clear may have come while the sprite loaded, and the renderer may be
    // gone.
    if (generation != _generation || !_spriteRenderer) co_return;

    _sprite = sprite;
    _spriteRenderer->SetSprite(sprite);
    const float longerSide = std::max(sprite->Size().x, sprite->Size().y);
    // A sprite of 4 by 2 with a world size of 1 gets 0.25, which makes its longer side 1. A sprite
    // without size keeps a scale of 1.
    _baseScale = longerSide > 0 ? _worldSize / longerSide : 1;
    _spriteRenderer->GetTransform().SetLocalScale(Vector3(_baseScale));
}

void HeldItemDisplay::SetItemVisible(bool isVisible) {
    if (std::exchange(_isItemVisible, isVisible) == isVisible) return;
    // Only a received item grows into view; one that is given appears at full size.
    if (isVisible && _animationDriver && _animationDriver->GetHeldItemPhase() == HeldItemPhase::Receiving) _scaleInElapsed = 0;
}

Task<> HeldItemDisplay::ScaleOutAsync(CancelToken token) {
    // With no sprite the loop is skipped and only Clear runs. While the flag is set, LateUpdate
    // keeps the picture on and ignores that the hand lets go.
    _isScalingOut = _sprite != nullptr;
    _scaleInElapsed.reset();
    bool wasCancelled = false;
    for (float elapsed = 0; _isScalingOut && elapsed < _giveScaleOutSeconds && !wasCancelled;) {
        // A cancellation is only noted here and thrown after Clear, so that the picture is removed
        // in that case too.
        wasCancelled = !co_await Quietly(NextFrame(token));
        elapsed += _clocks->Delta();
        _animationScale = _giveScaleOutCurve.At(Clamp01(elapsed / _giveScaleOutSeconds));
    }
    Clear();
    if (wasCancelled) throw Cancelled();
}

void HeldItemDisplay::Clear() {
    _isItemVisible = _isScalingOut = false;
    _scaleInElapsed.reset();
    _animationScale = 1;
    _lastPhase = HeldItemPhase::None;
    ++_generation;
    if (const auto renderer = _spriteRenderer.Lock()) {
        renderer->SetEnabled(false);
        renderer->SetSprite(nullptr);
    }
    _sprite.reset();
}

void HeldItemDisplay::LateUpdate() {
    if (!_animationDriver) return;
    const HeldItemPhase phase = _animationDriver->GetHeldItemPhase();
    // Stored before the early returns, so each change of phase is seen in one frame only.
    const HeldItemPhase before = std::exchange(_lastPhase, phase);
    if (!_isScalingOut && HasLetGo(before, phase)) return Clear();
    if (!_sprite || !_anchor) return;

    if (phase == HeldItemPhase::Holding && before != phase && !_isItemVisible)
        KivoWorldLog.Warning(Object().Name + " is holding an item with nothing shown: missing 'ShowHeldItem' animation event");
    _spriteRenderer->SetEnabled(_isScalingOut || _isItemVisible);
    if (!_spriteRenderer->IsEnabled()) return;
    if (_scaleInElapsed) AdvanceScaleIn();
    PlaceBeforeHand();
}

void HeldItemDisplay::AdvanceScaleIn() {
    // A duration of zero counts as finished at once. With 0.2 seconds, 0.05 elapsed gives a part
    // of 0.25.
    const float part = _receiveScaleInSeconds > 0 ? Clamp01(*_scaleInElapsed / _receiveScaleInSeconds) : 1;
    // The end is exactly 1, whatever the curve says there.
    _animationScale = part < 1 ? _receiveScaleInCurve.At(part) : 1;
    *_scaleInElapsed += _clocks->Delta();
    if (part == 1) _scaleInElapsed.reset();
}

// On the line from the hand to the camera, and smaller by as much as it is nearer.
void HeldItemDisplay::PlaceBeforeHand() {
    const Camera* camera = _cameraController->RenderCamera();
    if (!camera) return;
    const Vector3 eye = camera->GetTransform().Position(), hand = _anchor->GetTransform().Position();
    const float distance = Distance(eye, hand);
    // With the hand 4 away and an offset of 1 this is 0.75: the picture stands 3 from the eye at
    // three quarters of its scale, and so looks as large as it would at the hand. A hand nearer
    // than the offset gives 0, which shrinks the picture to nothing.
    const float nearness = distance > 0 ? std::max(distance - _cameraOffset, 0.0f) / distance : 1;

    Transform& picture = _spriteRenderer->GetTransform();
    picture.SetPosition(Mix(eye, hand, nearness));
    picture.SetRotation(camera->GetTransform().Rotation());
    picture.SetLocalScale(Vector3(nearness * _animationScale * _baseScale));
}
