/*
 * Plays one voice at a time on a shared audio source. Both SpeakAsync overloads wrap the way to
 * their clip in a function and give it to RunPlayback, which cuts the running voice, awaits the
 * clip, plays it, waits for its end and cleans up. _current names the newest playback. A cut one
 * finishes its own coroutine later, so it has to compare itself with _current before it resets the
 * source.
 */
#include "Audio/Voices/TtsService.h"

#include "Audio/AudioClip.h"
#include "Audio/AudioSource.h"
#include "Audio/ISfxManager.h"
#include "Content/TtsCatalog.h"
#include "Foundation/KivoWorldLog.h"
#include "Loop/ThreadPool.h"
#include "Loop/Waits.h"
#include "Npc/EmoteTags.h"
#include "Npc/NpcRegistry.h"
#include "Records/TextCase.h"
#include "Web/Base64.h"
#include "Web/WebClient.h"

namespace {

constexpr double PlaybackLimitFactor = 2;  // of the clip's length, for a source that never reports its end
// The most one frame adds to the elapsed time: a stall of 5 seconds counts as 0.1, so it can't use
// up the limit of a voice that is still playing.
constexpr float MaxFrameStepSeconds = 0.1f;

// The scheme is compared without regard to case. Text without "://" is compared whole, so a path
// such as "voices/a.mp3" is refused.
bool IsHttpUrl(const std::string& url) {
    const std::string scheme = url.substr(0, url.find("://"));
    return EqualAnyCase(scheme, "http") || EqualAnyCase(scheme, "https");
}

}  // namespace

// The source must exist at this point. Its volume is read once, as the level that gains multiply
// and that EndPlayback restores.
TtsService::TtsService(const Ref<AudioSource>& source, const ITtsCatalog& catalog,
                       IPublisher<NpcTalkingChangedSignal>& talkingChanged, const NpcRegistry& npcs, ISfxManager& sfx,
                       WebClient& web, ThreadPool& threads, const Clocks& clocks)
    : _source(source),
      _catalog(catalog),
      _talkingChanged(talkingChanged),
      _npcs(npcs),
      _sfx(sfx),
      _web(web),
      _threads(threads),
      _clocks(clocks),
      _baseVolume(source->Volume()) {}

// Sounds are loaded beforehand, so that they start with their line.
void TtsService::Start() {
    // The clips land in the effect manager's store, where SpeakAsync finds them through the same
    // LoadAsync.
    const auto load = [this](const std::vector<Asset<SfxAsset>>& clips) {
        for (const auto& clip : clips) _sfx.LoadAsync(clip, Ended()).Forget();
    };
    for (const auto& entry : _npcs.NpcEntries) {
        if (!entry.NonverbalVoice) continue;
        load(entry.NonverbalVoice->Neutral);
        for (const auto& bucket : entry.NonverbalVoice->EmoteBuckets) load(bucket.Clips);
    }
}

float TtsService::PlaybackTimeSeconds() const {
    const auto source = _source.Lock();
    return source && source->Clip() && source->IsPlaying() ? float(source->Position()) : -1;
}

Task<bool> TtsService::SpeakAsync(DialogueLine line, NpcKey npcKey, bool replay, CancelToken token) {
    const auto* voice = NonverbalVoiceOf(line);
    const auto url = WordsOf(line);
    if (voice && !(url && replay)) {  // whoever wants to hear a line again wants its words
        // One picker per voice, kept between lines so that it remembers the last sound. Characters
        // who share a voice share its picker.
        auto& picker = _pickers.try_emplace(voice, *voice, Random::Shared()).first->second;
        if (const auto sound = picker.Pick(EmoteTags::TryResolveEmote(line.Metadata), replay)) {
            const auto load = std::bind_front(&ISfxManager::LoadAsync, &_sfx, sound);
            // A sound that is cut or can't be loaded ends the call, and the words don't follow.
            if (!co_await RunPlayback(npcKey, load, sound->Gain, token)) co_return false;
        }
    }
    // Without words the result is false, even if a sound has just played to its end.
    if (!url) co_return false;
    co_return co_await RunPlayback(npcKey, std::bind_front(&TtsService::Fetch, this, *url), 1, token);
}

// The base64 text is decoded when RunPlayback calls the function, inside its try block, so an
// exception there is logged and ends in false. The function owns the text because this method
// returns before the work is done.
Task<bool> TtsService::SpeakAsync(NpcKey npcKey, std::string base64Mp3Data, CancelToken token) {
    const auto decode = [this, text = std::move(base64Mp3Data)](const CancelToken& playback) {
        return Decode(DecodeBase64(text), "TtsService: audio decode failed: ", playback);
    };
    return RunPlayback(npcKey, decode, 1, std::move(token));
}

// Also true for a character who only has sounds, although SpeakAsync returns false for such a
// line.
bool TtsService::CanSpeak(const DialogueLine& line) const {
    const auto* voice = NonverbalVoiceOf(line);
    return WordsOf(line) || (voice && !voice->GetClips(EmoteTags::TryResolveEmote(line.Metadata)).empty());
}

// Leaves _current in place. The cancelled playback clears it in EndPlayback, which also announces
// that the character has stopped talking.
void TtsService::Stop() {
    if (_current) _current->Cancellation.Cancel();
    if (const auto source = _source.Lock()) source->Stop();
}

const NonverbalVoice* TtsService::NonverbalVoiceOf(const DialogueLine& line) const {
    const auto* entry = _npcs.TryGetNpcEntry(NpcHelper::GetNpcKeyFromString(line.Speaker.value_or("")));
    return entry ? entry->NonverbalVoice.Share().get() : nullptr;
}

// The condition spans both tests: the catalog is asked for a speaker without a nonverbal voice, or
// with one that comes before speech. For other voices there are no words.
std::optional<std::string> TtsService::WordsOf(const DialogueLine& line) const {
    const auto* voice = NonverbalVoiceOf(line);
    return !voice || voice->PrecedesSpeech ? _catalog.GetUrl(line.LineId) : std::nullopt;
}

Task<bool> TtsService::RunPlayback(NpcKey npcKey, ClipSource loadClip, float gain, CancelToken token) {
    // Has to come before _current is replaced, since it cancels the playback that _current names.
    Stop();
    // Cancelled by the end of the service, by the caller's token or by the next Stop. The local
    // copy keeps this playback alive after a newer one has taken its place.
    const auto playback = _current = std::make_shared<Playback>(CancelSource({Ended(), token}));
    bool hasPlayed = false;
    try {
        // A null clip skips to the cleanup and returns false.
        if (const Clip clip = co_await loadClip(playback->Cancellation)) {
            playback->Cancellation.ThrowIfCancelled();  // a newer voice may have the source by now
            _source->SetClip(clip);
            // A base volume of 0.8 and a gain of 0.5 give 0.4.
            _source->SetVolume(_baseVolume * gain);
            _source->Play();
            // Set when the talking starts, so a voice cut while it loads never announces an end
            // without a beginning.
            playback->Talking = npcKey;
            if (npcKey != NpcKey::None) _talkingChanged.Publish({npcKey, true});
            co_await WaitForPlayback(clip->Length(), playback->Cancellation);
            KivoWorldLog.Log("TtsService: playback completed");
            hasPlayed = true;
        }
    } catch (const Cancelled&) {  // NOLINT(bugprone-empty-catch): a voice that was cut is no error
    } catch (const std::exception& failure) { KivoWorldLog.Error(std::string("TtsService: playback failed: ") + failure.what()); }
    // Placed after the handlers, so that finished, cut and failed playbacks are all cleaned up
    // here.
    EndPlayback(playback);
    co_return hasPlayed;
}

Task<> TtsService::WaitForPlayback(double clipSeconds, CancelToken token) {
    // A clip of 3 seconds is given up after 6. That counts as played to the end, as does a source
    // that disappears.
    for (double elapsed = 0; _source && _source->IsPlaying() && elapsed < clipSeconds * PlaybackLimitFactor;) {
        co_await NextFrame(token);
        elapsed += std::min(_clocks.UnscaledDelta(), MaxFrameStepSeconds);
    }
    // Stop halts the source as well, so the loop can end because nothing plays any more. This
    // check makes that a cut instead of a completed playback.
    token.ThrowIfCancelled();
}

// A voice that was cut ends a frame later, when the next one may be playing already.
void TtsService::EndPlayback(const std::shared_ptr<Playback>& playback) {
    if (_current == playback) {
        _current = nullptr;
        if (const auto source = _source.Lock()) {
            source->Stop();
            source->SetClip(nullptr);
            source->SetVolume(_baseVolume);
        }
    }
    // If the newer voice belongs to the same character and is already announced, a false now would
    // mark them silent in mid-speech. While the newer one is still loading its Talking is None, so
    // the false goes out.
    const bool talksOn = _current && _current->Talking == playback->Talking;
    if (playback->Talking != NpcKey::None && !talksOn) _talkingChanged.Publish({playback->Talking, false});
}

Task<TtsService::Clip> TtsService::Fetch(std::string url, CancelToken token) {
    const std::string errorPrefix =
        "TtsService: failed to fetch pre-generated audio from " + url + ", leaving the line unvoiced: ";
    WebResponse response;
    if (IsHttpUrl(url))
        response = co_await _web.Send({.Url = url}, token);
    else
        response.Error = "only http and https addresses are fetched";
    // Comes before the outcome is looked at, so a download that was cut isn't logged as a failure.
    token.ThrowIfCancelled();
    if (response.Outcome != WebOutcome::Success) {
        KivoWorldLog.Error(errorPrefix + response.Error);
        co_return nullptr;
    }
    const Clip clip = co_await Decode(std::move(response.Body), errorPrefix, token);
    if (clip) KivoWorldLog.Log("TtsService: playing pre-generated audio from " + url);
    co_return clip;
}

Task<TtsService::Clip> TtsService::Decode(std::string bytes, std::string errorPrefix, CancelToken token) {
    // The job owns its bytes and needs nothing from this coroutine's frame. It returns the failure
    // as text, so that it can be logged with the caller's prefix.
    const auto decoding = _threads.Run([bytes = std::move(bytes)]() mutable -> std::pair<Clip, std::string> {
        try {
            return {AudioClip::FromMemory(std::move(bytes), "voice"), ""};
        } catch (const std::exception& failure) { return {nullptr, failure.what()}; }
    });
    const auto [clip, error] = co_await decoding.Until(token);
    if (!clip) KivoWorldLog.Error(errorPrefix + error);
    co_return clip;
}
