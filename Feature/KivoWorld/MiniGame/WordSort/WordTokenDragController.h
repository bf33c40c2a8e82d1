/*
 * Declares the controller that carries one word token at a time from drag events. It sets a token
 * held and later starts its wait to settle, but doesn't judge where it lies; the game does that on
 * the token's Settled event.
 */
#pragma once
#include "Audio/ISfxManager.h"
#include "Injection/EntryPoints.h"
#include "Input/InputEvents.h"
#include "Maths/Ray.h"
#include "Messaging/MessageChannel.h"

class ICameraController;
class Physics;
class WordToken;

// Lifts the token under a drag a little, and carries it at that height.
class WordTokenDragController final : public Living, public IStartable {
public:
    struct Sounds {
        Asset<SfxAsset> PickUp, PutDown;
    };

    WordTokenDragController(ICameraController& cameraController, ISubscriber<InputDragEvent>& drags, Physics& physics,
                            ISfxManager& sfx, const Sounds& sounds)
        : _cameraController(cameraController), _drags(drags), _physics(physics), _sfx(sfx), _sounds(sounds) {}

    void Start() override;

private:
    void HandleDrag(const InputDragEvent& drag);
    // Empty while there is no render camera, and then nothing is picked or moved.
    std::optional<Ray> RayThrough(Vector2 screenPosition) const;
    void TryPickToken(Vector2 screenPosition);
    void MoveDraggedToken(Vector2 screenPosition);
    void ReleaseDraggedToken();

    ICameraController& _cameraController;
    ISubscriber<InputDragEvent>& _drags;
    Physics& _physics;
    ISfxManager& _sfx;
    const Sounds& _sounds;

    // Null between drags, and also when a drag began beside a token, so its moves and its end do
    // nothing.
    Ref<WordToken> _draggedToken;
    float _dragHeight = 0;
};
