#pragma once
#include "Display/PropertySet.h"
#include "Messaging/Event.h"
#include "Npc/Body/CharacterPhases.h"
#include "Npc/CharacterEmote.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class Animator;
class Renderer;

// One part of a face. Clips move its bone across a grid, and the part shows the atlas tile on which the bone stands.
struct FaceBoneMapping {
    Ref<SceneObject> Bone;
    int MaterialIndex = 0;
    float UvOffsetStep = 0.25f;  // the size of a tile

    std::optional<glm::ivec2> LastTile;
    std::optional<glm::vec2> LastBoneTilePosition;

    using Serialised =
        Members<FaceBoneMapping, &FaceBoneMapping::Bone, &FaceBoneMapping::MaterialIndex, &FaceBoneMapping::UvOffsetStep>;
};

// The only one who speaks to a body's animator, and so the only one who knows the names in World/Animators/Character.json.
class CharacterAnimationDriver final : public Component, public ILateUpdate {
public:
    void SetSpeed(float speed);  // 1 is a full stride
    void SetTalking(bool isTalking);
    void PlayEmote(CharacterEmote emote);
    // A change cuts whatever else the character is doing.
    void SetCelebrating(bool isCelebrating);
    void InterruptAnimations();

    void ReceiveItem();
    void PutAwayItem();
    void GiveItem();
    void ReleaseGiveHold();
    HeldItemPhase GetHeldItemPhase() const;
    SceneObject* ResolveHeldItemAnchor() const;
    // Clips call these at the moments when the hand grabs and lets go.
    void ShowHeldItem() { HeldItemVisibilityChanged.Raise(true); }
    void HideHeldItem() { HeldItemVisibilityChanged.Raise(false); }
    Event<bool> HeldItemVisibilityChanged;
    Event<> Interrupted;  // whatever the hands were doing is over

    void PlayUnlockPhase(CharacterUnlockPhase phase);
    // Returns to idle, unless the character has already gone on to something else.
    void EndUnlock();
    void ReturnToIdle();
    // As if the body were new.
    void ResetState();

    void LateUpdate() override;

protected:
    void OnEnabled() override;
    void OnSceneMessage(std::string_view method, const std::string& text) override;

private:
    void DriveUvFromBone(FaceBoneMapping& mapping);

    Ref<Renderer> _faceRenderer;
    float _scaleFactor = 100;           // from a bone's position to texture coordinates
    float _tileArrivalDistance = 0.2f;  // in tiles
    std::vector<FaceBoneMapping> _faceMappings;
    Ref<SceneObject> _heldItemAnchor;

    Ref<Animator> _animator;
    PropertyBlock _facePropertyBlock;  // kept, so that a blink allocates nothing
    bool _isGivingItem = false;

public:
    using Serialised = Members<CharacterAnimationDriver, &CharacterAnimationDriver::_faceRenderer,
                               &CharacterAnimationDriver::_scaleFactor, &CharacterAnimationDriver::_tileArrivalDistance,
                               &CharacterAnimationDriver::_faceMappings, &CharacterAnimationDriver::_heldItemAnchor>;
};
