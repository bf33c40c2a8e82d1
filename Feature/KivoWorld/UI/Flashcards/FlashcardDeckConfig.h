#pragma once
#include "Assets/Asset.h"
#include "Maths/Vector.h"
#include "Scene/Template.h"
#include "UI/Motion/SegmentedMotion.h"
#include "UI/Motion/UiTKMotion.h"

// Where a deck's cards stand and how they move. Slot 0 is the front. Places are world units from the deck's anchor; lifts and
// peaks are pixels of the design ("spec px").
struct FlashcardDeckConfig {
    static std::shared_ptr<FlashcardDeckConfig> Load(Assets& assets, const std::string& path);

    static SegmentedMotion DefaultSquash(float sign);
    static SegmentedMotion DefaultLift();
    static SegmentedMotion DefaultPop();
    static SegmentedMotion DefaultJumpSquash(float sign);
    static SegmentedMotion DefaultJumpTravel();
    static SegmentedMotion DefaultJumpLift();
    static Curve DefaultIntroCurve();

    int VisibleSlots() const { return std::max(MaxCardsVisible, 1); }
    Vector3 SlotPosition(int slot) const { return FrontPosition + SlotStep * float(slot); }
    float SlotScale(int slot) const;
    float AdvanceDelaySeconds(int leavingSlot) const;
    float JumpPeakSpecPx(int targetSlot) const;

    Asset<Template> CardTemplate;

    // How long the learner must be quiet before a wrong answer, or the start of the right one, is graded.
    float IncorrectGradeDelaySeconds = 0.75f;
    float PrefixMatchGradeDelaySeconds = 1;

    // The stack.
    int MaxCardsVisible = 4;
    Vector3 FrontPosition{0, -0.5f, 5};
    Vector3 SlotStep{0, 0.06f, 0.05f};
    float SlotScaleFalloff = 0.98f;
    float MinSlotScale = 0.1f;

    // Dealing.
    UiTKMotion IntroMotion{0.5f, 0.1f, DefaultIntroCurve()};
    float IntroStaggerSeconds = 0.1f;
    Vector3 IntroOffset{0, -1.5f, 0};
    float IntroRoll = 30;  // degrees

    // Moving up.
    UiTKMotion SlotAdvance{0.85f, 0, Ease::OutElastic};
    UiTKMotion SlotForce{0.5f, 0, Ease::InOutQuad};  // of a card that is dealt again
    std::vector<float> AdvanceDelaysSeconds{0.05f, 0.083f, 0.167f, 0.233f, 0.267f};
    float UnlockAfterAdvanceSeconds = 0.4f;  // until the next answer

    // A correct card hops away.
    SegmentedMotion CorrectSquashXSegments = DefaultSquash(1), CorrectSquashYSegments = DefaultSquash(-1);
    SegmentedMotion CorrectLiftSegments = DefaultLift();
    float CorrectColorSeconds = 0.1167f;
    float CorrectAdvanceSeconds = 0.75f;

    // A missed card pops and shows its answer. Then it jumps to the back, or leaves.
    SegmentedMotion PopXSegments = DefaultPop(), PopYSegments = DefaultPop();
    SegmentedMotion JumpSquashXSegments = DefaultJumpSquash(1), JumpSquashYSegments = DefaultJumpSquash(-1);
    SegmentedMotion JumpTravelSegments = DefaultJumpTravel(), JumpLiftSegments = DefaultJumpLift();
    std::vector<float> JumpPeaksSpecPx{110, 115, 130, 145};
    float JumpDrawOrderSeconds = 0.317f;
    float JumpAdvanceSeconds = 0.5833f;
    float RevealSeconds = 0.0167f;
    float IncorrectLeaveSeconds = 1.2667f;
    UiTKMotion Exit{0.25f, 0, Ease::OutCubic};
    Vector3 ExitOffset{0, 0.6f, -1.5f};
};
