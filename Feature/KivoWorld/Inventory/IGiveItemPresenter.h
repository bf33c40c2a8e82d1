#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Inventory/IInventorySpriteRegistry.h"

class GiveItemTutorialView;

// The picture of an item that the learner drags to a character.
class IGiveItemView {
public:
    virtual ~IGiveItemView() = default;
    virtual void Show(InventorySpriteHandle itemSprite) = 0;
    virtual void Hide() = 0;
    virtual Task<> WaitForGiveAsync(CancelToken token) = 0;
    // The hand that shows the gesture is lent for one conversation; null takes it back.
    virtual void SetTutorial(GiveItemTutorialView* tutorialView) = 0;
};

// Plays a node's options as the handing over of an item.
class IGiveItemPresenter {
public:
    virtual ~IGiveItemPresenter() = default;
    // The id of the option that fits what was given, or none to end the dialogue.
    virtual Task<std::optional<int>> RunAsync(Ref<IGiveItemView> view, std::vector<DialogueOption> options, NodeMetadata node,
                                              CancelToken token) = 0;
};
