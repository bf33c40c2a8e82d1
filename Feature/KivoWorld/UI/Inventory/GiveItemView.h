#pragma once
#include "Inventory/IGiveItemPresenter.h"
#include "Maths/Vector.h"
#include "Scene/Component.h"
#include "Tasks/Lifetime.h"

class Element;
class ImageElement;
struct PointerEvent;

// The item is given by a tap, or by a drag far enough upwards; after a shorter one it springs back. A learner who does nothing
// for a while is shown the gesture.
class GiveItemView final : public Component, public IGiveItemView {
public:
    void Show(InventorySpriteHandle itemSprite) override;
    void Hide() override;
    Task<> WaitForGiveAsync(CancelToken token) override;
    void SetTutorial(GiveItemTutorialView* tutorialView) override;
    void RestartTutorialTimerIfWaiting();

protected:
    void OnCreated() override;

private:
    void OnPointerDown(const PointerEvent& event);
    void OnPointerMove(const PointerEvent& event);
    void OnPointerUp(const PointerEvent& event);
    void SpringBack();
    void SetDragging(bool isDragging);
    void MoveSprite(float y);

    Task<> PlayTutorialAfterDelayAsync(CancelToken token);
    void StopTutorial();

    float _giveThresholdPx = 120, _tapMaxTravelPx = 16;
    float _tutorialDelaySeconds = 3;

    std::shared_ptr<Element> _root;
    std::shared_ptr<ImageElement> _sprite;
    std::shared_ptr<Completion<>> _give;  // none while nothing is awaited
    bool _dragging = false;
    Vector2 _pointerStart{0, 0};
    Lifetime _tutorialDelay{*this};
    Ref<GiveItemTutorialView> _tutorialView;

public:
    using Serialised = Members<GiveItemView, &GiveItemView::_giveThresholdPx, &GiveItemView::_tapMaxTravelPx,
                               &GiveItemView::_tutorialDelaySeconds>;
};
