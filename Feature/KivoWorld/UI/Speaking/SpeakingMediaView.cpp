/*
 * Shows the captions as rows of tappable words, scrolls to the word being said, and keeps the
 * speaker's animation over its icon. Pieces carry their byte range in the line, and both hints and
 * progress find their words by overlapping those ranges. Visibility follows from whether the view
 * is active, showing, has captions and has them switched on; a change is announced, and the
 * listener answers through SetSpeakerAnimation. Scrolling and placing go through one scheduled
 * update, since new words have no bounds at first.
 */
#include "UI/Speaking/SpeakingMediaView.h"

#include "Elements/Document.h"
#include "Elements/ScheduledItem.h"
#include "Elements/ScrollViewElement.h"
#include "Foundation/Extensions.h"
#include "Scene/SceneObject.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintableText.h"
#include "UI/Dialogue/SpeakerVectaView.h"
#include "UI/TextCharacters.h"
#include "UI/VisualElementExtensions.h"

void SpeakingMediaView::Initialize() {
    // A set _root marks the work as done, so public methods can call this first, in any order.
    if (_root) return;
    Element& root = Object().Find<Document>()->Root();
    _ccPanel = MandatoryQ(root, "cc-panel");
    _captionCard = MandatoryQ(root, "caption-card");
    _hintPopup = MandatoryQ<HintPopup>(root, "hint-popup");
    _speakerName = MandatoryQ<LabelElement>(root, "speaker-name");
    _speakerButton = MandatoryQ(root, "speaker-button");
    _speakerIcon = MandatoryQ(*_speakerButton, "speaker-icon");
    _captionScroller = MandatoryQ<ScrollViewElement>(root, "caption-viewport");
    _ccButton = MandatoryQ(root, "cc-button");
    _replayButton = MandatoryQ(root, "replay-button");
    _microphoneNotice = MandatoryQ(root, "microphone-notice");
    _root = root.shared_from_this();

    _hintPopup->HideOnPressIn(root);
    _root->SetDisplayed(false);
    _microphoneNotice->SetDisplayed(false);
    _speakerButton->Set<&Style::Visibility>(VisibilityStyle::Hidden);
    _captionLayoutUpdate = _root->Schedule(*this, [this] { UpdateCaptionLayout(); });
    // If the view was enabled before this ran, OnEnabled found no root and left the callbacks to
    // this line. Otherwise the next OnEnabled registers them.
    if (IsActive()) RegisterCallbacks();
}

void SpeakingMediaView::RegisterCallbacks() {
    // The handlers last only for this active period, which is why each OnEnabled registers them
    // anew.
    const Lifetime& active = WhileActive();
    _ccButton->OnClick(active, [this] { SetCcEnabled(!_ccEnabled); });
    _replayButton->OnClick(active, [this] { HandleReplayClicked(); });
    _speakerButton->OnClick(active, [this] { HandleReplayClicked(); });
    MandatoryQ(*_root, "decline-speaking-button")->OnClick(active, [this] { OnSpeakingDeclined.Raise(); });
    MandatoryQ<MenuTopBar>(*_root, "dialogue-top-bar")->BackClicked.Subscribe(active, [this] { OnCancelClicked.Raise(); });

    _ccPanel->On<GeometryChangedEvent>(active, [this](GeometryChangedEvent&) { _captionLayoutUpdate->Once(); });
    _root->On<GeometryChangedEvent>(active, [this](GeometryChangedEvent&) { UpdateSpeaker(); });
    _captionScroller->On<ScrolledEvent>(active, [this](ScrolledEvent&) {
        // The popup would stay behind while its word scrolls away.
        _hintPopup->Hide();
        UpdateSpeaker();
    });
}

void SpeakingMediaView::OnEnabled() {
    if (!_root) return;
    RegisterCallbacks();
    _captionLayoutUpdate->Once();
    UpdateSpeakerVisibility();
    UpdateSpeaker();
}

void SpeakingMediaView::OnDisabled() {
    if (!_root) return;
    _hintPopup->Hide();
    UpdateSpeakerVisibility();
    _captionLayoutUpdate->Pause();
}

void SpeakingMediaView::Show(bool ccEnabled, const std::string& speakerName) {
    Initialize();
    _speakerName->SetText(ToUpperCase(speakerName));
    _speakerName->Parent()->SetDisplayed(!speakerName.empty());
    // Set before SetCcEnabled, which works out from it whether the speaker is visible.
    _isShowing = true;
    _root->SetDisplayed(true);
    if (_backdrop) _backdrop->SetActive(true);
    SetCcEnabled(ccEnabled);
}

void SpeakingMediaView::Hide() {
    _isShowing = false;
    // Also runs Initialize, so Hide works on a view that was never shown.
    DisableMediaButtons();
    SetMicrophoneMissing(false);
    UpdateSpeakerVisibility();
    _root->SetDisplayed(false);
    if (_backdrop) _backdrop->SetActive(false);
}

void SpeakingMediaView::DisableMediaButtons() {
    Initialize();
    _hintPopup->Hide();
    _speakerButton->SetEnabled(false);
    _replayButton->SetEnabled(false);
}

void SpeakingMediaView::EnableMediaButtons() {
    Initialize();
    _speakerButton->SetEnabled(true);
    _replayButton->SetEnabled(true);
}

void SpeakingMediaView::SetMicrophoneMissing(bool isMissing) {
    Initialize();
    _microphoneNotice->SetDisplayed(isMissing);
    if (_line) _line->Find<Document>()->Root().EnableClass("dialogue--raised", isMissing);
}

// Needs Initialize to have run: Show calls it first, and the click handlers exist only after it.
void SpeakingMediaView::SetCcEnabled(bool isEnabled) {
    _hintPopup->Hide();
    _ccEnabled = isEnabled;
    _ccButton->EnableClass("cc-button--active", isEnabled);
    UpdateCaptionVisibility();
    UpdateSpeaker();
}

void SpeakingMediaView::HandleReplayClicked() {
    // Forgotten first, or the next layout update would scroll from the top back to the old word.
    _spokenWord.reset();
    SetCcEnabled(true);
    _captionScroller->SetOffset(0);
    OnReplayClicked.Raise();
}

SpeakingMediaView::Caption SpeakingMediaView::AddCaption(const std::string& text, const std::vector<CaptionTiming>& timings) {
    Initialize();
    _hasCaptions = true;
    UpdateCaptionVisibility();

    const auto pieces = BuildCaptionText(text, timings);
    Caption caption;
    for (const auto& cluster : _hintPopup->Cluster(pieces)) {
        for (const auto& child : cluster->InnerChildren()) {
            // Relies on the clusters' children standing in the order of the pieces, one for each,
            // so the count so far is the index of the next.
            const std::string& token = pieces[caption.size()].Token;
            // Ranges join without gaps: "Hi you" gives 0 to 2, 2 to 3, 3 to 6, and 6 to 7 for the
            // closing blank.
            const int start = caption.empty() ? 0 : caption.back().End;
            caption.push_back({std::static_pointer_cast<HintableText>(child), start, start + int(token.size())});
            child->AddClass("caption-word");
            if (IsBlank(token)) continue;
            const auto placeholder = child->AddNew();
            placeholder->AddClass("caption-word__placeholder");
            // Lies inside the word, so a tap has to pass through it to open the hint.
            placeholder->SetPicking(PickingMode::Ignore);
        }
        _ccPanel->Add(cluster);
    }
    _captionLayoutUpdate->Once();
    return caption;
}

// Both sides must count bytes of the same line. A span may cover several words, or part of one, so
// each word that it touches gets the hint for its own share.
void SpeakingMediaView::SetCaptionHints(const Caption& caption, const std::vector<HintSpannedText>& spans) {
    int spanEnd = 0;
    for (const HintSpannedText& span : spans) {
        const int spanStart = std::exchange(spanEnd, spanEnd + int(span.Token.size()));
        if (!span.HasHint()) continue;
        for (const auto& [word, start, end] : caption)
            if (start < spanEnd && spanStart < end)
                word->SetHint(span.HintText, span.HintPhrase, std::max(spanStart - start, 0), std::min(end, spanEnd) - start);
    }
}

void SpeakingMediaView::UpdateCaptionProgress(const Caption& caption, int spokenLength, int currentStart, int currentEnd,
                                              bool follow) {
    // Before the first word is said, the caption's beginning is what should be in view.
    std::shared_ptr<Element> inView = caption.empty() ? nullptr : caption.front().Text;
    for (const auto& [word, start, end] : caption) {
        const bool isCurrent = currentStart < end && start < currentEnd;
        // A piece counts as spoken once its whole range is. In "Hi you" with a length of 3, "Hi"
        // and the blank are enabled, while "you", which ends at 6, is still pending even as the
        // current word.
        word->SetEnabled(spokenLength >= end);
        word->EnableClass("caption-word--pending", spokenLength < end);
        word->EnableClass("caption-word--current", isCurrent);
        if (isCurrent) inView = word;
    }
    // Captions whose voice isn't playing change their words but leave the scroller alone.
    if (!follow) return;
    _spokenWord = std::move(inView);
    _captionLayoutUpdate->Once();
}

void SpeakingMediaView::ClearCc() {
    Initialize();
    _hintPopup->Hide();
    _spokenWord.reset();
    _hasCaptions = _isVoicePlaying = false;
    _ccPanel->Clear();
    // Clear took the speaker button out along with the captions. Put back now, it stands before
    // the captions that follow.
    _ccPanel->Add(_speakerButton);
    _captionScroller->SetOffset(0);
    UpdateCaptionVisibility();
    UpdateSpeaker();
}

void SpeakingMediaView::UpdateCaptionVisibility() {
    // Card and replay button take turns: while the card shows, the speaker button inside it does
    // the replaying.
    const bool showsCard = _ccEnabled && _hasCaptions;
    _captionCard->SetDisplayed(showsCard);
    _replayButton->SetDisplayed(!showsCard);
    UpdateSpeakerVisibility();
}

void SpeakingMediaView::UpdateSpeakerVisibility() {
    const bool isVisible = IsActive() && _isShowing && _ccEnabled && _hasCaptions;
    // Stored before raising, so a handler that asks finds the new value, and unchanged states
    // raise nothing.
    if (std::exchange(_isSpeakerVisible, isVisible) != isVisible) SpeakerVisibilityChanged.Raise(isVisible);
}

void SpeakingMediaView::UpdateCaptionLayout() {
    // A word that has left the panel can't be scrolled to.
    if (_spokenWord && _spokenWord->GetPanel()) _captionScroller->ScrollTo(*_spokenWord);
    UpdateSpeaker();
}

void SpeakingMediaView::SetSpeakerAnimation(Ref<SpeakerVectaView> animation) {
    Initialize();
    // The animation handed over before is hidden here, since UpdateSpeaker reaches only the
    // present one.
    if (const auto previous = std::exchange(_speakerAnimation, animation).Lock()) previous->Hide();
    _speakerButton->Set<&Style::Visibility>(animation ? VisibilityStyle::Visible : VisibilityStyle::Hidden);
    UpdateSpeaker();
    _captionLayoutUpdate->Once();  // a card that has just appeared has no bounds yet
}

void SpeakingMediaView::SetVoicePlaying(bool isPlaying) {
    // The controller calls this in each frame of playback, so only a change goes further.
    if (std::exchange(_isVoicePlaying, isPlaying) != isPlaying) UpdateSpeaker();
}

// The widget lies on a panel of its own, where the scroller can't clip it.
void SpeakingMediaView::UpdateSpeaker() {
    const auto speaker = _speakerAnimation.Lock();
    if (!speaker) return;
    // Hides the widget as soon as the icon's top passes the scroller's: with the scroller at 200
    // and the icon at 190 it would stick out above the captions.
    if (_speakerIcon->WorldBounds().Y < _captionScroller->WorldBounds().Y) return speaker->Hide();
    speaker->SetViewportBounds(*_root, *_speakerIcon);
    speaker->Play();
    speaker->SetVoicePlaying(_isVoicePlaying);
}
