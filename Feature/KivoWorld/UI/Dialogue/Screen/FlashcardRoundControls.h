#pragma once
#include "Flashcards/FlashcardSignals.h"
#include "Messaging/MessageChannel.h"
#include "Scene/Component.h"

class FlashcardRoundLabelView;
class IDialogueLineLookup;
class ILanguageManager;
class SpeakingVectaView;

// The dialogue screen's side of a flashcard round that a script starts: the round's label, the microphone and the skip button.
class FlashcardRoundControls final : public Component {
public:
    void Construct(ISubscriber<FlashcardDrillStartedSignal>& started, ISubscriber<FlashcardDrillCompletedSignal>& completed,
                   ISubscriber<FlashcardDrillMicStateChangedSignal>& micStateChanged,
                   IPublisher<FlashcardSkipRequestedSignal>& skipRequested,
                   IPublisher<FlashcardMicToggleRequestedSignal>& micToggleRequested, IDialogueLineLookup& lines,
                   ILanguageManager& languages);

    // The widget that the conversation has borrowed, if any.
    void SetSpeakingView(Ref<SpeakingVectaView> view);

private:
    void HandleFlashcardDrillStarted(bool translate);
    void HandleFlashcardDrillCompleted();
    std::optional<std::string> TryGetRoundLabelText(bool translate) const;

    Ref<FlashcardRoundLabelView> _flashcardRoundLabelView;

    IPublisher<FlashcardSkipRequestedSignal>* _skipRequested = nullptr;
    IPublisher<FlashcardMicToggleRequestedSignal>* _micToggleRequested = nullptr;
    IDialogueLineLookup* _lines = nullptr;
    ILanguageManager* _languages = nullptr;
    Ref<SpeakingVectaView> _speakingView;
    Lifetime _wiredButtons{*this};

public:
    using Serialised = Members<FlashcardRoundControls, &FlashcardRoundControls::_flashcardRoundLabelView>;
};
