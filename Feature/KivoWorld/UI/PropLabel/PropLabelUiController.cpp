/*
 * Puts a prop's name over an anchor, follows the anchor and takes the name away again. Show looks
 * up the line and its hints, fills the view and starts the countdown; LateUpdate then places the
 * label, counts down and hides it. The signal handlers act just while the label shows.
 */
#include "UI/PropLabel/PropLabelUiController.h"

#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Foundation/KivoWorldLog.h"
#include "Scene/SceneObject.h"
#include "UI/Dialogue/HintTextLayout.h"
#include "UI/Markers/OverviewPoint.h"
#include "UI/PropLabel/PropLabelView.h"

void PropLabelUiController::Construct(ICameraController& cameras, IDialogueLineLookup& lines, IHintManager& hints,
                                      ISubscriber<InputTapEvent>& taps, ISubscriber<InputDragEvent>& drags,
                                      ISubscriber<DialogueStartedSignal>& dialogueStarted, Documents& documents,
                                      const Clocks& clocks) {
    _cameras = &cameras;
    _lines = &lines;
    _hints = &hints;
    _documents = &documents;
    _clocks = &clocks;

    const auto whileShowing = [this](const auto&) { return _isShowing; };
    // Only notes the frame. LateUpdate decides, once it can compare this with the frame in which
    // the label was shown.
    taps.Subscribe(*this, [this](const InputTapEvent&) { _dismissFrame = _clocks->FrameNumber(); }, whileShowing);
    drags.Subscribe(*this, [this](const InputDragEvent&) { Hide(false); }, whileShowing);
    dialogueStarted.Subscribe(*this, [this](const DialogueStartedSignal&) { Hide(true); }, whileShowing);
}

void PropLabelUiController::Show(const std::string& lineId, SceneObject& anchor, Vector3 anchorOffset) {
    LocalizedDialogueLine line;
    // An unknown line returns before anything is changed, so a label that is already up stays.
    if (!_lines->TryGetLocalizedLine(lineId, line))
        return KivoWorldLog.Error("No prop name line '" + lineId + "' in any loaded Narrel project");
    HintPayload hints;
    const bool hasHints = _hints->TryGetHintsForLine(lineId, hints);
    View().SetContent(HintTextLayout::Build(line.Text, hasHints ? &hints : nullptr));

    _anchor = anchor;
    _anchorOffset = anchorOffset;
    _remainingSeconds = _displaySeconds;
    _shownFrame = _clocks->FrameNumber();
    _isShowing = true;
    // Placed before it is shown, so that it doesn't appear where the last prop was. A failure here
    // is left to LateUpdate, which hides the label.
    TryPlace();
    View().Show();
}

void PropLabelUiController::Hide(bool immediate) {
    _anchor = nullptr;
    _isShowing = false;
    View().Hide(immediate);
}

void PropLabelUiController::LateUpdate() {
    if (!_isShowing) return;
    const std::int64_t frame = _clocks->FrameNumber();
    // Shown in frame 100 and tapped in frame 130, it goes in frame 130; with 100 for both it
    // stays.
    if (_dismissFrame == frame && _shownFrame != frame) return Hide(false);  // the tap that opened it doesn't close it
    if (!TryPlace()) return Hide(true);
    // The countdown rests while a hint is open: with 0.5 seconds left when it opens, 0.5 are left
    // when it closes.
    if (View().IsHintOpen()) return;
    _remainingSeconds -= _clocks->Delta();
    if (_remainingSeconds <= 0) Hide(false);
}

PropLabelView& PropLabelUiController::View() const { return *Object().Find<PropLabelView>(); }

bool PropLabelUiController::TryPlace() {
    if (!_anchor) return false;
    const auto point = OverviewPoint(*_cameras, *_documents, _anchor->GetTransform().Position() + _anchorOffset);
    if (point) View().SetScreenPosition(*point);
    return point.has_value();
}
