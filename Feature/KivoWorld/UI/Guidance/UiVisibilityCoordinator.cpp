/*
 * Remembers which elements were explicitly shown or hidden and publishes each change. Scripts
 * reach SetVisible through HandleCommand, which lets them change two elements only.
 */
#include "UI/Guidance/UiVisibilityCoordinator.h"

#include "Foundation/KivoWorldLog.h"

UiVisibilityCoordinator::UiVisibilityCoordinator(IPublisher<UiVisibilityChangedSignal>& changes,
                                                 ISubscriber<UiVisibilityDialogueSignal>& commands)
    : _changes(changes) {
    commands.Subscribe(*this, [this](const auto& command) { HandleCommand(command); });
}

bool UiVisibilityCoordinator::IsVisible(UiElement element, bool fallback) const {
    const auto found = _overrides.find(element);
    return found == _overrides.end() ? fallback : found->second;
}

void UiVisibilityCoordinator::SetVisible(UiElement element, bool visible) {
    // The opposite serves as the fallback, so the first setting always counts as a change: showing
    // an unset element compares false with true and goes on.
    if (element == UiElement::None || IsVisible(element, !visible) == visible) return;
    // Stored before publishing, so that a subscriber who asks IsVisible gets the new value.
    _overrides[element] = visible;
    _changes.Publish({element, visible});
}

void UiVisibilityCoordinator::HandleCommand(const UiVisibilityDialogueSignal& command) {
    const auto element = TryParseUiElement(command.Element);
    // An unknown name gives an empty optional, which equals neither element and ends in the error.
    if (element == UiElement::WorldLevelBar || element == UiElement::QuestButton) return SetVisible(*element, command.Visible);
    KivoWorldLog.Error((command.Visible ? "<<show_ui " : "<<hide_ui ") + command.Element +
                       ">> names no UI element that can be shown or hidden");
}
