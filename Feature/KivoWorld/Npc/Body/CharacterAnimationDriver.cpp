/*
 * Turns requests about a character's body into animator parameters, triggers and cross-fades, and
 * reads the animator's current state back as a held-item phase. Clips answer through scene
 * messages, which raise the visibility event or start the fade to idle. GiveItem sets a flag that
 * ReleaseGiveHold or an interrupt uses up, so that no release is sent without a give. Apart from
 * all this, LateUpdate turns the positions of face bones into atlas tiles and writes them to the
 * face renderer.
 */
#include "Npc/Body/CharacterAnimationDriver.h"

#include "Animation/Animator.h"
#include "Display/Renderer.h"
#include "Maths/Numbers.h"
#include "Models/ModelNodes.h"
#include "Scene/SceneObject.h"

#include <algorithm>

namespace {

constexpr AnimatorName SpeedParameter = "speed", TalkingParameter = "isTalking", CelebratingParameter = "isCelebrating";
constexpr AnimatorName InterruptTrigger = "interrupt";
constexpr AnimatorName ReceiveTrigger = "receive item", PutAwayTrigger = "put away item";
constexpr AnimatorName GiveTrigger = "Item give", GiveReleaseTrigger = "give release";
constexpr AnimatorName IdleState = "Idle";

// Each in the order of its enumeration.
constexpr AnimatorName EmoteTriggers[] = {
    "happy",          "very happy",    "disappointed", "very disappointed", "celebrate", "excited",     "sad",
    "boop",           "nod",           "shake no",     "questioning",       "hands up",  "point right", "point left",
    "point up right", "point up left", "wave"};
constexpr AnimatorName UnlockStates[] = {"UnlockBuildIn", "UnlockDrop", "UnlockLand"};

// A state that isn't listed counts as None, and CharacterHands takes None for empty hands. A new
// hand-over state must therefore be added here, or the next item starts too early.
constexpr std::pair<AnimatorName, HeldItemPhase> HeldItemStates[] = {{"Item_Receive", HeldItemPhase::Receiving},
                                                                     {"Item_Hold", HeldItemPhase::Holding},
                                                                     {"Item Put Away", HeldItemPhase::PuttingAway},
                                                                     {"Item_Give", HeldItemPhase::Giving},
                                                                     {"Item_Give_Hold", HeldItemPhase::GivingHeld}};

// Scale in x and y, offset in z and w.
constexpr PropertyName FaceTileProperty = "_MainTex_ST";
constexpr std::string_view HeldItemAnchorName = "HeldItemAnchor", HandBoneName = "prop_L_00_jnt";
constexpr float UnlockBlendSeconds = 0.15f;
// A bone that moves less than this between two frames counts as resting, even between two tiles.
constexpr float RestingTilesPerFrame = 0.01f;

// The larger of the two axes decides, so a bone is near a tile only when it is near in both
// directions.
float LargestDifference(Vector2 a, Vector2 b) { return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)); }

}  // namespace

// The setters and triggers use the animator without a check, so they may be called only after this
// has found one.
void CharacterAnimationDriver::OnEnabled() { _animator = Object().Find<Animator>(); }

void CharacterAnimationDriver::OnSceneMessage(std::string_view method, const std::string&) {
    if (method == "ShowHeldItem") ShowHeldItem();
    if (method == "HideHeldItem") HideHeldItem();
    if (method == "ReturnToIdle") ReturnToIdle();
}

void CharacterAnimationDriver::SetSpeed(float speed) { _animator->SetFloat(SpeedParameter, speed); }
void CharacterAnimationDriver::SetTalking(bool isTalking) { _animator->SetBool(TalkingParameter, isTalking); }
void CharacterAnimationDriver::PlayEmote(CharacterEmote emote) { _animator->SetTrigger(EmoteTriggers[int(emote)]); }

void CharacterAnimationDriver::SetCelebrating(bool isCelebrating) {
    // Without this, repeating the present value would cut off emotes and hand-overs for nothing.
    if (_animator->GetBool(CelebratingParameter) == isCelebrating) return;
    // Must come before the parameter is set, because the interrupt itself sets it to false.
    InterruptAnimations();
    _animator->SetBool(CelebratingParameter, isCelebrating);
}

void CharacterAnimationDriver::InterruptAnimations() {
    _isGivingItem = false;
    HideHeldItem();
    _animator->SetBool(CelebratingParameter, false);
    SetSpeed(0);
    SetTalking(false);
    // A trigger still pending from before would otherwise start its emote after the interrupt.
    for (const auto& trigger : EmoteTriggers) _animator->ResetTrigger(trigger);
    for (const auto& trigger : {ReceiveTrigger, PutAwayTrigger, GiveTrigger, GiveReleaseTrigger})
        _animator->ResetTrigger(trigger);
    _animator->SetTrigger(InterruptTrigger);
    // Raised last, so that listeners find the flag, the parameters and the triggers already
    // settled.
    Interrupted.Raise();
}

void CharacterAnimationDriver::ReceiveItem() { _animator->SetTrigger(ReceiveTrigger); }
void CharacterAnimationDriver::PutAwayItem() { _animator->SetTrigger(PutAwayTrigger); }

void CharacterAnimationDriver::GiveItem() {
    _isGivingItem = true;
    _animator->SetTrigger(GiveTrigger);
}

void CharacterAnimationDriver::ReleaseGiveHold() {
    // One release for each give: a second call, or one after an interrupt, sends no trigger that
    // could linger and cut the next give short.
    if (std::exchange(_isGivingItem, false)) _animator->SetTrigger(GiveReleaseTrigger);
}

HeldItemPhase CharacterAnimationDriver::GetHeldItemPhase() const {
    const AnimatorName current = _animator->CurrentState();
    for (const auto& [state, phase] : HeldItemStates)
        if (state == current) return phase;
    return HeldItemPhase::None;
}

SceneObject* CharacterAnimationDriver::ResolveHeldItemAnchor() const {
    // The assigned anchor wins, then a node named for the purpose, then the hand bone. The result
    // is null when none exists, and the caller must cope with that.
    if (_heldItemAnchor) return &*_heldItemAnchor;
    for (const auto name : {HeldItemAnchorName, HandBoneName})
        if (auto* anchor = Object().Name == name ? &Object() : FindNode(Object(), name)) return anchor;
    return nullptr;
}

void CharacterAnimationDriver::PlayUnlockPhase(CharacterUnlockPhase phase) {
    _animator->CrossFade(UnlockStates[int(phase)], UnlockBlendSeconds);
}

void CharacterAnimationDriver::EndUnlock() {
    if (!_animator || !_animator->IsActive()) return;
    // The state being entered decides, not the current one, so a fade that already leads elsewhere
    // isn't pulled back to idle.
    if (std::ranges::count(UnlockStates, _animator->NextState()) > 0) ReturnToIdle();
}

void CharacterAnimationDriver::ReturnToIdle() { _animator->CrossFade(IdleState, UnlockBlendSeconds); }

void CharacterAnimationDriver::ResetState() {
    InterruptAnimations();
    _animator->Rebind();
    for (auto& mapping : _faceMappings) {
        // Without a last tile the next LateUpdate writes the tile even if it is the same, and
        // without a last position it doesn't wait for the bone to arrive.
        mapping.LastTile.reset();
        mapping.LastBoneTilePosition.reset();
    }
}

void CharacterAnimationDriver::LateUpdate() {
    // The step is a divisor below, so a mapping with a step of zero is passed over.
    for (auto& mapping : _faceMappings)
        if (mapping.Bone && mapping.UvOffsetStep != 0) DriveUvFromBone(mapping);
}

void CharacterAnimationDriver::DriveUvFromBone(FaceBoneMapping& mapping) {
    // Mirrored bones on the two sides of a face choose the same column.
    const Vector3& bone = mapping.Bone->GetTransform().LocalPosition();
    // The position counted in tiles. With a scale of 100 and a step of 0.25, a bone at (-0.005,
    // 0.0025) gives (2, 1), and so the texture offset (0.5, 0.25).
    const Vector2 position = _scaleFactor * Vector2(std::abs(bone.x), bone.y) / mapping.UvOffsetStep;
    const glm::ivec2 tile(RoundToInt(position.x), RoundToInt(position.y));
    // Stored before either early return, so that the next frame measures the movement of one frame
    // only.
    const auto previous = std::exchange(mapping.LastBoneTilePosition, position);
    if (mapping.LastTile == tile) return;

    // A bone on its way across the grid must not flash the tiles that it passes.
    const bool hasArrived = LargestDifference(position, tile) <= _tileArrivalDistance;
    // With an arrival distance of 0.2, a bone that moves from 1.3 to 1.6 is 0.4 from tile 2 and
    // keeps the old tile; at 1.85 it is 0.15 away and switches. One that rests at 1.6 switches
    // too, so the face can't stay on an outdated tile.
    if (previous && !hasArrived && LargestDifference(position, *previous) >= RestingTilesPerFrame) return;

    mapping.LastTile = tile;
    // The block is read first and then changed, so that other properties set on this material are
    // kept.
    _facePropertyBlock = _faceRenderer->GetBlock(mapping.MaterialIndex);
    _facePropertyBlock.SetVector(FaceTileProperty, Vector4(1, 1, Vector2(tile) * mapping.UvOffsetStep));
    _faceRenderer->SetBlock(mapping.MaterialIndex, _facePropertyBlock);
}
