/*
 * Declares an overlay component whose input comes through the channels given to Construct. The
 * private methods handle those signals and work on the document root that Construct caches, so
 * none of them may run before it.
 */
#pragma once
#include "Audio/ISfxManager.h"
#include "Messaging/MessageChannel.h"
#include "MiniGame/IMiniGameSessionManager.h"
#include "Scene/Component.h"
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"

class Element;

// Lies over a mini-game: its time and score, a flash after each move, and the results at the end.
class MiniGameHud final : public Component {
public:
    void Construct(IMiniGameSessionManager& sessionManager, ISubscriber<MiniGameHudConfigSignal>& configs,
                   ISubscriber<MiniGameTimerTickSignal>& ticks, ISubscriber<MiniGameScoreChangedSignal>& scores,
                   ISubscriber<MiniGameFeedbackSignal>& feedback, ISubscriber<MiniGameResultReadySignal>& results,
                   IPublisher<MiniGameResultsDismissedSignal>& dismissals, ISfxManager& sfx);

private:
    void Configure(const MiniGameSettings& settings);
    void ShowRemaining(float seconds);
    void ShowScore(int score, int maxScore);
    Task<> FlashFeedback(bool isCorrect);
    void ShowResults(const MiniGameResult& result);

    void SetText(std::string_view name, std::string text);
    void SetShown(std::string_view name, bool isShown);

    Asset<SfxAsset> _correctSfx, _incorrectSfx, _successSfx;

    ISfxManager* _sfx = nullptr;
    // Not owned: it belongs to the Document found on this object.
    Element* _root = nullptr;
    // The whole seconds last written to the timer label. No remaining time gives -1, so the first
    // tick is written even when it is 0.
    int _shownSeconds = -1;
    // Covers the wait of the current flash and is restarted by each new one.
    Lifetime _flash{*this};

    using Self = MiniGameHud;

public:
    using Serialised = Members<Self, &Self::_correctSfx, &Self::_incorrectSfx, &Self::_successSfx>;
};
