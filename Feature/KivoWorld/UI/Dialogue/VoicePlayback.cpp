/*
 * Plays one line's voice at a time and reports talking and a natural end. Each Start gets its own
 * cancel source, whose identity in _playback tells whether a playback is still the current one.
 */
#include "UI/Dialogue/VoicePlayback.h"

#include "Audio/Voices/ITtsService.h"
#include "Tasks/Quietly.h"

VoicePlayback::VoicePlayback(ITtsService& tts, ISubscriber<NpcTalkingChangedSignal>& talkingChanged) : _tts(tts) {
    talkingChanged.Subscribe(*this, [this](const NpcTalkingChangedSignal& signal) {
        if (IsPlaying() && signal.NpcKey == _speaker) TalkingChanged.Raise(signal.IsTalking);
    });
}

void VoicePlayback::Start(const DialogueLine& line, bool replay, const CancelToken& token) {
    Stop();
    if (token.IsCancelled()) return;
    _speaker = NpcHelper::GetNpcKeyFromString(line.Speaker.value_or(""));
    _playback = std::make_shared<CancelSource>(CancelSource({token, Ended()}));
    if (_latest && _latest->IsDone()) _latest.reset();
    _latest = Play(_latest, line, replay, _playback);
}

void VoicePlayback::Stop() {
    // Cleared before cancelling, so the stopped Play sees it was replaced and doesn't report
    // silence a second time.
    const auto playback = std::exchange(_playback, nullptr);
    if (!playback) return;
    playback->Cancel();
    _tts.Stop();
    TalkingChanged.Raise(false);
}

Task<> VoicePlayback::Play(std::optional<Task<>> previous, DialogueLine line, bool replay,
                           std::shared_ptr<CancelSource> playback) {
    // Waits for the former playback to unwind, so two never speak at once.
    if (previous) co_await Quietly(*previous);
    const bool hasPlayed = !playback->IsCancelled() && co_await _tts.SpeakAsync(line, _speaker, replay, *playback);
    // A later Start or a Stop has taken over, and reporting is no longer this playback's task.
    if (_playback != playback) co_return;
    _playback = nullptr;
    TalkingChanged.Raise(false);
    if (hasPlayed && !playback->IsCancelled()) PlayedToEnd.Raise();
}
