/*
 * Shows a microphone button from the document and lets a coroutine wait for a tap on it. MicButton
 * looks the button up at its first use and wires its click once, so the methods work in whatever
 * order they are called. The click and the wait meet in _pendingTap.
 */
#include "UI/Speaking/SpeakingExerciseView.h"

#include "Elements/Document.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

Element& SpeakingExerciseView::MicButton() {
    if (_micButton) return *_micButton;
    Element& root = Object().Find<Document>()->Root();
    root.SetPicking(PickingMode::Ignore);
    _micButton = MandatoryQ(root, "speaking-mic-button");
    _micButton->SetDisplayed(false);
    _micButton->OnClick(*this, [this] {
        // Emptied before completing, so one tap ends one wait, and code resumed by it can set up
        // the next.
        if (const auto tap = std::exchange(_pendingTap, {}).lock()) tap->Complete();
    });
    return *_micButton;
}

void SpeakingExerciseView::Show() {
    Object().Find<Document>()->Root().SetDisplayed(true);
    ShowMicrophone();
}

void SpeakingExerciseView::Hide() { Object().Find<Document>()->Root().SetDisplayed(false); }

void SpeakingExerciseView::ShowMicrophone() { MicButton().SetDisplayed(true); }

void SpeakingExerciseView::HideMicrophone() {
    _pendingTap.reset();
    MicButton().SetDisplayed(false);
}

void SpeakingExerciseView::SetState(SpeakingMicState state) {
    using enum SpeakingMicState;
    MicButton().EnableClass("speaking-mic-button--recording", state == Recording);
    MicButton().EnableClass("speaking-mic-button--processing", state == Processing);
    MicButton().SetEnabled(state == Idle || state == Recording);
}

Task<> SpeakingExerciseView::WaitForMicTapAsync(CancelToken token) {
    token.ThrowIfCancelled();
    MicButton();
    const auto tap = std::make_shared<Completion<>>();
    // Only the waiting coroutine owns the completion: once it is gone, a tap finds nothing to
    // complete. A newer wait takes the place of an older one.
    _pendingTap = tap;
    co_await tap->Result().Until(token);
}
