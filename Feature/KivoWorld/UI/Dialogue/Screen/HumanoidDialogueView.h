#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Messaging/Event.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"
#include "UI/Dialogue/HintTextLayout.h"

class Element;
class HintPopup;
class LabelElement;
class SpeakerVectaView;

struct OptionDisplayData {
    std::vector<HintSpannedText> HintSpannedTexts;
    DialogueOption Option;
};

// The document of a conversation: the speaker's line, and below it the continue button or the answers. Its backdrop keeps
// touches from the world.
class HumanoidDialogueView final : public Component {
public:
    void DisplayLine(const DialogueLine& line, const std::string& speakerName,
                     const std::vector<HintSpannedText>& hintSpannedTexts);
    // Below the line that is there.
    void DisplayOptions(const std::vector<OptionDisplayData>& options);
    void ClearOptions();
    void Hide();
    void ShowExitOnly();
    void HideButtons();

    void SetReplayAvailable(bool isAvailable);
    void SetVoicePlaying(bool isPlaying);
    // The speaker button shows only while it has one.
    void SetSpeakerAnimation(SpeakerVectaView* animation);

    Event<> ExitClicked, ContinueClicked, SpeakerClicked;
    Event<int> OptionClicked;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void FindElements();
    void Reset(bool showsGroups);
    void SetVisible(bool isVisible);
    void UpdateSpeakerBounds();
    Task<> Enter(std::shared_ptr<Element> element);

    std::shared_ptr<Element> _root, _dialogueGroup, _responseGroup, _speakerTag, _dialoguePanel;
    std::shared_ptr<Element> _speakerButton, _speakerIcon, _continueButton, _optionsContainer;
    std::shared_ptr<LabelElement> _speakerName;
    std::shared_ptr<HintPopup> _hintPopup;
    Ref<SpeakerVectaView> _speakerAnimation;
    bool _isVisible = false, _hasSpeaker = false;
};
