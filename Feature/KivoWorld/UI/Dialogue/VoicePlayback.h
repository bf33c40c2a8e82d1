#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Tasks/Task.h"

class ITtsService;

// The voice of the line that a screen shows: played, replayed and stopped. Make it with MakeShared.
class VoicePlayback final : public Living {
public:
    VoicePlayback(ITtsService& tts, ISubscriber<NpcTalkingChangedSignal>& talkingChanged);

    // Stops the voice before, and begins once that has cleaned up.
    void Start(const DialogueLine& line, bool replay, const CancelToken& token);
    void Stop();
    bool IsPlaying() const { return _playback != nullptr; }  // also while it loads

    Event<bool> TalkingChanged;  // of the line's speaker
    Event<> PlayedToEnd;

private:
    Task<> Play(std::optional<Task<>> previous, DialogueLine line, bool replay, std::shared_ptr<CancelSource> playback);

    ITtsService& _tts;
    NpcKey _speaker = NpcKey::None;
    std::shared_ptr<CancelSource> _playback;
    std::optional<Task<>> _latest;
};
