#pragma once
#include "Dialogue/IDialogueLineLookup.h"
#include "Messaging/Event.h"
#include "UI/AbstractDocumentView.h"
#include "UI/LevelUp/WorldLevelUnlockElement.h"

class JuicyButton;
class LabelElement;

// The darkened screen before a level-up, and the card that shows what the level has unlocked.
class WorldLevelUnlockModalView final : public AbstractDocumentView {
public:
    Event<> OnUnlockedClicked;

    void ShowVignette();
    void Show(const std::vector<UnlockDisplayData>& unlocks, const LocalizedDialogueLine& buttonText);
    // Both.
    void Hide();

protected:
    void Bind(Element& root) override;
    void OnDisabled() override { Hide(); }

private:
    void AddUnlock(const UnlockDisplayData& unlock);

    std::shared_ptr<Element> _modal, _vignette, _unlockList, _unlockTextList;
    std::shared_ptr<LabelElement> _headline;
    std::shared_ptr<JuicyButton> _button;
    std::shared_ptr<ScheduledItem> _revealModal;
};
