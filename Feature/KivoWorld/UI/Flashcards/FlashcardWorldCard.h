#pragma once
#include "Scene/Component.h"
#include "UI/Flashcards/FlashcardWorldCardElement.h"
#include "UI/Motion/UiTKTransition.h"

class WorldDocument;

// One document that shows a card in the world, and moves it between slots. Places are local; moves take unscaled time, begin
// wherever the card is, and end upright.
class FlashcardWorldCard final : public Component {
public:
    FlashcardWorldCardElement& Face() const { return *_element; }
    Vector2 Size() const;  // in panel pixels

    void Show(const std::string& text, const Vector3& position, float scale, float rollDegrees);
    void MoveTo(const Vector3& position, float scale, const UiTKMotion& motion, float delaySeconds);
    void JumpTo(const Vector3& position, float scale, const SegmentedMotion& travel, const SegmentedMotion& lift,
                float peakHeight);
    void SetSortingOrder(int order);
    void Hide();

    UiTKTransition Outcome{*this};  // for whatever the verdict does to the face

protected:
    void OnCreated() override;

private:
    struct Pose {
        Vector3 Position{0};
        float Scale = 1, Roll = 0;
    };

    void BeginMove(const Vector3& position, float scale);
    void ApplyMove(float progress, float height);
    void Place(const Pose& pose);

    Ref<WorldDocument> _document;
    std::shared_ptr<FlashcardWorldCardElement> _element;
    Tween _move;
    Pose _pose, _from, _to;
};
