/*
 * Holds one target and a map of anchors, which are independent: an element can become the target
 * before it has an anchor, and TryGetTargetScreenRect gives nothing until then.
 */
#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Messaging/MessageChannel.h"
#include "UI/Guidance/IUiPointer.h"

#include <map>

// Also carries out the dialogue command point_at.
class UiPointer final : public IUiPointer, public Living {
public:
    explicit UiPointer(ISubscriber<PointAtDialogueSignal>& commands);

    UiElement Target() const override { return _target; }
    void PointAt(UiElement element) override;
    void Dismiss() override { PointAt(UiElement::None); }

    void SetAnchor(UiElement element, Ref<IUiPointerAnchor> anchor) override;
    void ClearAnchor(UiElement element, const IUiPointerAnchor& anchor) override;
    std::optional<Rect> TryGetTargetScreenRect() const override;

private:
    void HandleCommand(const PointAtDialogueSignal& command);
    // Null if no anchor was set or if the one that was set no longer exists.
    std::shared_ptr<IUiPointerAnchor> AnchorOf(UiElement element) const;

    UiElement _target = UiElement::None;
    // Never has an entry for None, since SetAnchor refuses it.
    std::map<UiElement, Ref<IUiPointerAnchor>> _anchors;
};
