/*
 * Keeps which element is pointed at and who knows its place. Changes of target are announced,
 * while the rectangle is asked of the anchor anew on each call.
 */
#include "UI/Guidance/UiPointer.h"

#include "Foundation/KivoWorldLog.h"

UiPointer::UiPointer(ISubscriber<PointAtDialogueSignal>& commands) {
    commands.Subscribe(*this, [this](const auto& command) { HandleCommand(command); });
}

void UiPointer::PointAt(UiElement element) {
    // The new target is stored before the event, so listeners already read it. Pointing at the
    // same element again raises nothing.
    if (std::exchange(_target, element) != element) TargetChanged.Raise();
}

void UiPointer::SetAnchor(UiElement element, Ref<IUiPointerAnchor> anchor) {
    if (anchor && element != UiElement::None) _anchors[element] = std::move(anchor);
}

void UiPointer::ClearAnchor(UiElement element, const IUiPointerAnchor& anchor) {
    // A view that goes away late must not remove the anchor that has replaced its own.
    if (AnchorOf(element).get() == &anchor) _anchors.erase(element);
}

std::optional<Rect> UiPointer::TryGetTargetScreenRect() const {
    const auto anchor = AnchorOf(_target);
    return anchor ? anchor->TryGetScreenRect() : std::nullopt;
}

void UiPointer::HandleCommand(const PointAtDialogueSignal& command) {
    using enum UiElement;
    // "none" is allowed and ends the pointing. Other elements, such as "hud", are refused like
    // unknown names.
    for (const UiElement target : {None, WorldLevelBar, QuestButton, BackButton, Cafe})
        if (ToString(target) == command.Element) return PointAt(target);
    KivoWorldLog.Error("<<point_at " + command.Element + ">> names no UI element that can be pointed at");
}

std::shared_ptr<IUiPointerAnchor> UiPointer::AnchorOf(UiElement element) const {
    const auto found = _anchors.find(element);
    return found == _anchors.end() ? nullptr : found->second.Lock();
}
