/*
 * Works out the values that depend on a slot, and builds the default timelines of the card
 * animations. The tables are read with a clamped index, so a deck with more slots than entries
 * repeats the last entry. A segment reads as start and end second, start and end value, and ease.
 */
#include "UI/Flashcards/FlashcardDeckConfig.h"

#include "Assets/RecordAsset.h"
#include "Maths/MathsForms.h"

std::shared_ptr<FlashcardDeckConfig> FlashcardDeckConfig::Load(Assets& assets, const std::string& path) {
    return LoadRecord<FlashcardDeckConfig>(assets, path);
}

float FlashcardDeckConfig::SlotScale(int slot) const {
    // Slot 3 at a falloff of 0.98 gets 0.98 cubed, about 0.94. A negative slot counts as the
    // front.
    return std::max(MinSlotScale, std::pow(SlotScaleFalloff, float(std::max(slot, 0))));
}

float FlashcardDeckConfig::AdvanceDelaySeconds(int leavingSlot) const {
    if (leavingSlot <= 0 || AdvanceDelaysSeconds.empty()) return 0;
    // Slot 1 reads the first entry: by default it waits 0.05 s, slot 4 waits 0.233 s, and slot 9
    // gets the last, 0.267 s.
    return AdvanceDelaysSeconds[std::min(std::size_t(leavingSlot), AdvanceDelaysSeconds.size()) - 1];
}

float FlashcardDeckConfig::JumpPeakSpecPx(int targetSlot) const {
    if (JumpPeaksSpecPx.empty()) return 0;
    // The table starts at slot 2: by default slots up to 2 give 110, slot 3 gives 115, and slot 5
    // and beyond give 145.
    return JumpPeaksSpecPx[std::size_t(std::clamp(targetSlot - 2, 0, int(JumpPeaksSpecPx.size()) - 1))];
}

SegmentedMotion FlashcardDeckConfig::DefaultSquash(float sign) {
    return SegmentedMotion({{0, 0.1f, 0, 0.05f * sign, Ease::OutQuad}, {0.1167f, 0.3167f, -0.05f * sign, 0, Ease::OutQuad}});
}

SegmentedMotion FlashcardDeckConfig::DefaultLift() {
    return SegmentedMotion({{0.1167f, 0.3167f, 0, -30, Ease::OutQuad}, {0.5833f, 0.8167f, -30, 60, Ease::InCubic}});
}

SegmentedMotion FlashcardDeckConfig::DefaultPop() {
    return SegmentedMotion({{0, 0.0333f, 0, 0.08f, Ease::InOutQuad},
                            {0.0333f, 0.1333f, 0.08f, -0.02f, Ease::InOutQuad},
                            {0.1333f, 0.1667f, -0.02f, 0.01f, Ease::InOutQuad},
                            {0.1667f, 0.2667f, 0.01f, 0, Ease::InOutQuad}});
}

SegmentedMotion FlashcardDeckConfig::DefaultJumpSquash(float sign) {
    return SegmentedMotion({{0, 0.25f, 0, 0.15f * sign, Ease::OutExpo},
                            {0.25f, 0.3f, 0.15f * sign, -0.05f * sign, Ease::InOutQuad},
                            {0.3f, 0.45f, -0.05f * sign, 0, Ease::OutCubic},
                            {0.45f, 0.5f, 0, 0, Ease::Linear}});
}

SegmentedMotion FlashcardDeckConfig::DefaultJumpTravel() {
    // Begins at 0.3833 s, when the default lift peaks, and ends with it at 0.5667 s: the card
    // rises on the spot and travels while it falls.
    return SegmentedMotion({MotionSegment{0.3833f, 0.5667f, 0, 1, Ease::InOutQuad}});
}

SegmentedMotion FlashcardDeckConfig::DefaultJumpLift() {
    return SegmentedMotion({{0.25f, 0.3833f, 0, 1, Ease::OutCubic}, {0.3833f, 0.5667f, 1, 0, Ease::InQuad}});
}

Curve FlashcardDeckConfig::DefaultIntroCurve() {
    return {{{0, -0.0018310547f, 2.0055184f, 2.0055184f},
             {0.4536081f, 0.9794982f, 0.73414636f, 0.73414636f},
             {0.8025523f, 0.98484135f, 0.022348022f, 0.022348022f},
             {1, 1, 0, 0}}};
}
