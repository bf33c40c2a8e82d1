/*
 * Shows a card's text on a world document and drives its place, scale and roll from one tween at a
 * time. Both kinds of move start from the last pose that was placed and run a progress from 0 to 1
 * through ApplyMove. The verdict's effects on the face run apart from this, so a card can travel
 * and squash at once.
 */
#include "UI/Flashcards/FlashcardWorldCard.h"

#include "Elements/WorldDocument.h"
#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

void FlashcardWorldCard::OnCreated() {
    _document = Object().Find<WorldDocument>();
    _element = MandatoryQ<FlashcardWorldCardElement>(_document->Root(), "flashcard-world-card");
    _element->SetDisplayed(false);
}

Vector2 FlashcardWorldCard::Size() const { return _document->Size(); }

void FlashcardWorldCard::SetSortingOrder(int order) { _document->SetSortingOrder(order); }

void FlashcardWorldCard::Show(const std::string& text, const Vector3& position, float scale, float rollDegrees) {
    // Also sets the pose that the next move starts from.
    Place({position, scale, rollDegrees});
    _element->Present(text);
}

void FlashcardWorldCard::Hide() {
    // Both animations must end here, or they would go on changing a document that the pool lends
    // to another card.
    _move.Cancel();
    Outcome.Cancel();
    _element->ResetCard();
}

void FlashcardWorldCard::MoveTo(const Vector3& position, float scale, const UiTKMotion& motion, float delaySeconds) {
    BeginMove(position, scale);
    const auto apply = [this](float progress) { ApplyMove(progress, 0); };
    _move = motion.Create<float>(GetEngine().Get<Tweens>(), *this, 0, 1, delaySeconds, apply).IgnoreTimeScale();
}

void FlashcardWorldCard::JumpTo(const Vector3& position, float scale, const SegmentedMotion& travel, const SegmentedMotion& lift,
                                float peakHeight) {
    BeginMove(position, scale);
    const float seconds = std::max(travel.EndSeconds(), lift.EndSeconds());
    const auto apply = [=, this](float time) { ApplyMove(travel.Evaluate(time), lift.Evaluate(time) * peakHeight); };
    // The tween runs linearly from 0 to its own length, so its value is the time in seconds, and
    // the easing is left to the segments.
    _move = GetEngine().Get<Tweens>().Play(*this, 0.0f, seconds, seconds, apply, Ease::Linear).IgnoreTimeScale();
}

void FlashcardWorldCard::BeginMove(const Vector3& position, float scale) {
    _move.Cancel();
    // The last pose includes the height of a jump, so a move that interrupts one goes on from
    // mid-air.
    _from = _pose;
    // The roll is left at its default of 0. A card dealt at 30 degrees stands at 15 when the
    // progress is 0.5.
    _to = {position, scale};
}

// The progress isn't clamped, so that an elastic motion overshoots its slot.
void FlashcardWorldCard::ApplyMove(float progress, float height) {
    Place({glm::mix(_from.Position, _to.Position, progress) + Axis::Up * height, glm::mix(_from.Scale, _to.Scale, progress),
           _from.Roll * (1 - progress)});
}

void FlashcardWorldCard::Place(const Pose& pose) {
    _pose = pose;
    GetTransform().SetLocalPose(pose.Position, AngleAxis(pose.Roll, Axis::Forward), Vector3(pose.Scale));
}
