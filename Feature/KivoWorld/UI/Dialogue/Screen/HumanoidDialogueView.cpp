/*
 * Fills the elements of the conversation document with a line or with answer cards, and raises
 * events for what the player presses. DisplayLine and DisplayOptions first go through Reset, which
 * clears old cards and closes the hint, and end in SetVisible. The speaker animation is borrowed
 * and drawn over the speaker icon, so its bounds are updated whenever the icon or an element
 * around it changes its geometry. It plays only while the view is visible and the current line has
 * a speaker.
 */
#include "UI/Dialogue/Screen/HumanoidDialogueView.h"

#include "Elements/Document.h"
#include "Elements/LabelElement.h"
#include "Loop/Waits.h"
#include "Npc/NpcKey.h"
#include "Scene/SceneObject.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Dialogue/DialogueOptionView.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/SpeakerVectaView.h"
#include "UI/TextCharacters.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr std::string_view EnteringClass = "dialogue--entering";
constexpr std::string_view CrowdedClass = "dialogue--crowded";
constexpr std::size_t CrowdedFromOptions = 3;

}  // namespace

void HumanoidDialogueView::OnCreated() {
    // Comes first, since all the rest here uses the elements that it finds.
    FindElements();
    _root->SetDisplayed(false);
    _root->SetPicking(PickingMode::Ignore);
    MandatoryQ(*_root, "dialogue-backdrop")->SetPicking(PickingMode::Position);
    // Visibility tells whether an animation is set, while DisplayLine switches the display by
    // whether the line has a speaker. The button needs both to be seen.
    _speakerButton->Set<&Style::Visibility>(VisibilityStyle::Hidden);
    _hintPopup->HideOnPressIn(*_root);

    // The icon also moves with whatever it lies in.
    for (Element* part = _speakerIcon.get(); part != _root->Parent(); part = part->Parent())
        part->On<GeometryChangedEvent>(*this, [this](GeometryChangedEvent&) { UpdateSpeakerBounds(); });

    _continueButton->OnClick(*this, [this] { ContinueClicked.Raise(); });
    _speakerButton->OnClick(*this, [this] { SpeakerClicked.Raise(); });
    MandatoryQ<MenuTopBar>(*_root, "dialogue-top-bar")->BackClicked.Subscribe(*this, [this] { ExitClicked.Raise(); });
}

// The animation isn't part of this document, so it has to be hidden separately.
void HumanoidDialogueView::OnDestroyed() {
    if (_speakerAnimation) _speakerAnimation->Hide();
}

void HumanoidDialogueView::FindElements() {
    _root = Object().Find<Document>()->Root().shared_from_this();
    _dialogueGroup = MandatoryQ(*_root, "dialogue-group");
    _responseGroup = MandatoryQ(*_root, "response-group");
    _speakerTag = MandatoryQ(*_root, "speaker-tag");
    _speakerName = MandatoryQ<LabelElement>(*_root, "dialogue-speaker");
    _dialoguePanel = MandatoryQ(*_root, "dialogue-panel");
    _speakerButton = MandatoryQ(*_root, "speaker-button");
    _speakerIcon = MandatoryQ(*_speakerButton, "speaker-icon");
    _continueButton = MandatoryQ(*_root, "dialogue-continue-button");
    _optionsContainer = MandatoryQ(*_root, "dialogue-options");
    _hintPopup = MandatoryQ<HintPopup>(*_root, "hint-popup");
}

void HumanoidDialogueView::DisplayLine(const DialogueLine& line, const std::string& speakerName,
                                       const std::vector<HintSpannedText>& hintSpannedTexts) {
    Reset(true);
    _optionsContainer->SetDisplayed(false);
    _continueButton->SetDisplayed(true);
    _root->RemoveClass(CrowdedClass);

    _speakerName->SetText(ToUpperCase(speakerName));
    _speakerTag->SetDisplayed(!speakerName.empty());
    // Taken from the key and not from the shown name, so the name tag and the speaker button can
    // differ.
    _hasSpeaker = NpcHelper::GetNpcKeyFromString(line.Speaker.value_or("")) != NpcKey::Kivo;
    _speakerButton->SetDisplayed(_hasSpeaker);

    // Goes over a copy, because removing a child changes the list. The speaker button has to stay
    // in the panel, which is why HintPopup::Fill, which replaces all children, doesn't fit here.
    for (const auto& child : std::vector(_dialoguePanel->InnerChildren()))
        if (child != _speakerButton) child->RemoveFromParent();
    for (const auto& cluster : _hintPopup->Cluster(hintSpannedTexts)) _dialoguePanel->Add(cluster);
    Enter(_dialogueGroup).Forget();
    SetVisible(true);
}

void HumanoidDialogueView::DisplayOptions(const std::vector<OptionDisplayData>& options) {
    Reset(true);
    _continueButton->SetDisplayed(false);
    _optionsContainer->SetDisplayed(true);
    for (const auto& [atoms, option] : options) {
        if (!option.IsAvailable) continue;
        const auto card = _optionsContainer->AddNew<DialogueOptionView>();
        card->BindData(_hintPopup->Cluster(atoms));
        // The id is copied into the handler, since the option belongs to the caller's list and the
        // card outlives this call.
        card->OptionClicked.Subscribe(*this, [this, id = option.Id] { OptionClicked.Raise(id); });
    }
    // Counts the cards and not the options passed in: of four options with two unavailable, two
    // cards remain and the screen isn't crowded.
    _root->EnableClass(CrowdedClass, _optionsContainer->ChildCount() >= CrowdedFromOptions);
    Enter(_optionsContainer).Forget();
    SetVisible(true);
}

void HumanoidDialogueView::ClearOptions() { _optionsContainer->Clear(); }

// Keeps the speaker animation set, only hidden. It is given up through SetSpeakerAnimation with
// null.
void HumanoidDialogueView::Hide() {
    SetVoicePlaying(false);
    ClearOptions();
    SetVisible(false);
    _hintPopup->Hide();
}

void HumanoidDialogueView::ShowExitOnly() {
    SetVoicePlaying(false);
    Reset(false);
    SetVisible(true);
    // Has to follow SetVisible, which starts the animation again if the last line had a speaker.
    if (_speakerAnimation) _speakerAnimation->Hide();
}

void HumanoidDialogueView::HideButtons() {
    _continueButton->SetDisplayed(false);
    _optionsContainer->SetDisplayed(false);
}

void HumanoidDialogueView::SetReplayAvailable(bool isAvailable) { _speakerButton->SetEnabled(isAvailable); }

void HumanoidDialogueView::SetVoicePlaying(bool isPlaying) {
    if (_speakerAnimation) _speakerAnimation->SetVoicePlaying(isPlaying);
}

void HumanoidDialogueView::SetSpeakerAnimation(SpeakerVectaView* animation) {
    if (_speakerAnimation) _speakerAnimation->Hide();
    _speakerAnimation = animation;
    _speakerButton->Set<&Style::Visibility>(animation ? VisibilityStyle::Visible : VisibilityStyle::Hidden);
    // Visibility doesn't change here; the call brings the new animation in line with it, so that
    // one set during a line starts at once.
    SetVisible(_isVisible);
}

void HumanoidDialogueView::Reset(bool showsGroups) {
    _dialogueGroup->SetDisplayed(showsGroups);
    _responseGroup->SetDisplayed(showsGroups);
    ClearOptions();
    // The word that the hint points at may be about to go.
    _hintPopup->Hide();
}

void HumanoidDialogueView::SetVisible(bool isVisible) {
    // Set before UpdateSpeakerBounds, which does nothing while this is false.
    _isVisible = isVisible;
    _root->SetDisplayed(isVisible);
    if (!_speakerAnimation) return;
    if (!isVisible || !_hasSpeaker) return _speakerAnimation->Hide();
    // Placed before it plays, so that it doesn't start at old bounds.
    UpdateSpeakerBounds();
    _speakerAnimation->Play();
}

void HumanoidDialogueView::UpdateSpeakerBounds() {
    // Geometry changes also arrive while the view is hidden or has no animation, hence the checks.
    if (_speakerAnimation && _isVisible && _hasSpeaker) _speakerAnimation->SetViewportBounds(*_root, *_speakerIcon);
}

// The sheet says how things come in. They are shown for one frame in their starting pose, so that a transition can begin.
Task<> HumanoidDialogueView::Enter(std::shared_ptr<Element> element) {
    // The coroutine holds its own pointer, so the element outlives the wait even if it is taken
    // out of the document.
    element->AddClass(EnteringClass);
    co_await NextFrame(Ended());
    element->RemoveClass(EnteringClass);
}
