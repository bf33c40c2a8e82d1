#pragma once
#include "Messaging/Event.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "UI/Speaking/CaptionText.h"

class Element;
class HintPopup;
class HintableText;
class LabelElement;
class ScheduledItem;
class ScrollViewElement;
class SpeakerVectaView;

// The captions of a spoken exchange, with the buttons that switch them, play the replies again and leave the conversation.
class SpeakingMediaView final : public Component {
public:
    // The elements of one reply's words, with their bytes of its text.
    struct CaptionWord {
        std::shared_ptr<HintableText> Text;
        int Start = 0, End = 0;
    };
    using Caption = std::vector<CaptionWord>;

    Event<> OnReplayClicked, OnCancelClicked, OnSpeakingDeclined;
    Event<bool> SpeakerVisibilityChanged;

    void Show(bool ccEnabled, const std::string& speakerName);
    void Hide();
    void DisableMediaButtons();
    void EnableMediaButtons();
    // The notice of a missing microphone stands above its button, and what the character said moves up for it.
    void SetMicrophoneMissing(bool isMissing);

    // Captions follow one another until they are cleared.
    Caption AddCaption(const std::string& text, const std::vector<CaptionTiming>& timings);
    static void SetCaptionHints(const Caption& caption, const std::vector<HintSpannedText>& spans);
    // Reveals the spoken words and marks the current one. Nothing of it changes the layout.
    void UpdateCaptionProgress(const Caption& caption, int spokenLength, int currentStart, int currentEnd, bool follow);
    void ClearCc();

    // The talking speaker at the head of the captions, which the controller borrows while it can be seen.
    bool IsSpeakerVisible() const { return _isSpeakerVisible; }
    void SetSpeakerAnimation(Ref<SpeakerVectaView> animation);
    void SetVoicePlaying(bool isPlaying);

protected:
    void OnStarted() override { Initialize(); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Initialize();
    void RegisterCallbacks();
    void SetCcEnabled(bool isEnabled);
    void HandleReplayClicked();
    void UpdateCaptionVisibility();
    void UpdateSpeakerVisibility();
    void UpdateCaptionLayout();
    void UpdateSpeaker();

    // Keeps touches from the town. It is a document of its own, below the character's line, whose words can still be tapped.
    Ref<SceneObject> _backdrop;
    Ref<SceneObject> _line;  // the character's line, a document of its own too

    std::shared_ptr<Element> _root, _ccPanel, _captionCard, _speakerButton, _speakerIcon, _ccButton, _replayButton,
        _microphoneNotice;
    std::shared_ptr<HintPopup> _hintPopup;
    std::shared_ptr<LabelElement> _speakerName;
    std::shared_ptr<ScrollViewElement> _captionScroller;
    std::shared_ptr<ScheduledItem> _captionLayoutUpdate;

    std::shared_ptr<Element> _spokenWord;  // is kept in view
    Ref<SpeakerVectaView> _speakerAnimation;
    bool _isShowing = false, _ccEnabled = false, _hasCaptions = false, _isVoicePlaying = false, _isSpeakerVisible = false;

public:
    using Serialised = Members<SpeakingMediaView, &SpeakingMediaView::_backdrop, &SpeakingMediaView::_line>;
};
