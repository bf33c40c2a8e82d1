/*
 * Holds only what has been set explicitly; for the rest the caller's fallback decides.
 */
#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Messaging/MessageChannel.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

#include <map>

// Also carries out the dialogue commands show_ui and hide_ui.
class UiVisibilityCoordinator final : public IUiVisibilityCoordinator, public Living {
public:
    UiVisibilityCoordinator(IPublisher<UiVisibilityChangedSignal>& changes, ISubscriber<UiVisibilityDialogueSignal>& commands);

    bool IsVisible(UiElement element, bool fallback = true) const override;
    void SetVisible(UiElement element, bool visible) override;

private:
    void HandleCommand(const UiVisibilityDialogueSignal& command);

    // A reference, so the publisher has to outlive this object.
    IPublisher<UiVisibilityChangedSignal>& _changes;
    // No entry means never set, which differs from an entry of false. Entries are never removed.
    std::map<UiElement, bool> _overrides;
};
