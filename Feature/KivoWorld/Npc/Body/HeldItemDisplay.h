#pragma once
#include "Inventory/IInventorySpriteRegistry.h"
#include "Maths/Curve.h"
#include "Maths/Vector.h"
#include "Npc/Body/CharacterPhases.h"
#include "Pooling/IPoolable.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class CharacterAnimationDriver;
class Clocks;
class ICameraController;
class SpriteRenderer;

// Draws the item that is being handed over as a picture in the character's hand.
class HeldItemDisplay final : public Component, public IPoolable, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 2000;  // it is placed by the camera

    void Construct(ICameraController& cameraController, IInventorySpriteRegistry& spriteRegistry, const Clocks& clocks);

    float HoldPauseSeconds() const { return _holdPauseSeconds; }
    float PutAwayAnimationSeconds() const { return _putAwayAnimationSeconds; }

    // Loads the picture in place of any other. It stays hidden until the animation makes it visible.
    Task<> ShowAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors, CancelToken token);
    void SetItemVisible(bool isVisible);
    // However it ends, the item is gone afterwards.
    Task<> ScaleOutAsync(CancelToken token);
    void Clear();

    void OnGetFromPool() override {}
    void OnReturnToPool() override { Clear(); }
    void LateUpdate() override;

protected:
    void OnCreated() override;
    void OnDestroyed() override { _sprite.reset(); }

private:
    void AdvanceScaleIn();
    void PlaceBeforeHand();

    Ref<SpriteRenderer> _spriteRenderer;
    float _worldSize = 1;     // of the picture's longer side, as seen at the hand
    float _cameraOffset = 1;  // it is drawn this much nearer, so that neither hand nor body hides it
    float _holdPauseSeconds = 1;
    float _putAwayAnimationSeconds = 1.2f;
    float _receiveScaleInSeconds = 0.2f;
    Curve _receiveScaleInCurve = Curve::EaseInOut(0, 0, 1, 1);
    float _giveScaleOutSeconds = 0.25f;
    Curve _giveScaleOutCurve = Curve::EaseInOut(0, 1, 1, 0);

    ICameraController* _cameraController = nullptr;
    IInventorySpriteRegistry* _spriteRegistry = nullptr;
    const Clocks* _clocks = nullptr;
    Ref<CharacterAnimationDriver> _animationDriver;
    Ref<SceneObject> _anchor;

    InventorySpriteHandle _sprite;
    bool _isItemVisible = false, _isScalingOut = false;
    std::optional<float> _scaleInElapsed;  // while it scales in
    float _baseScale = 1, _animationScale = 1;
    HeldItemPhase _lastPhase = HeldItemPhase::None;
    int _generation = 0;  // tells a picture that arrives too late

public:
    using Serialised =
        Members<HeldItemDisplay, &HeldItemDisplay::_spriteRenderer, &HeldItemDisplay::_worldSize, &HeldItemDisplay::_cameraOffset,
                &HeldItemDisplay::_holdPauseSeconds, &HeldItemDisplay::_putAwayAnimationSeconds,
                &HeldItemDisplay::_receiveScaleInSeconds, &HeldItemDisplay::_receiveScaleInCurve,
                &HeldItemDisplay::_giveScaleOutSeconds, &HeldItemDisplay::_giveScaleOutCurve>;
};
