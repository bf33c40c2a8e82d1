/*
 * Declares the voice service around one source and one current playback. The public calls differ
 * in where their clip comes from, expressed as a ClipSource; RunPlayback treats them alike from
 * there. Waiting is done in coroutines, so a method that resumes after an await can find that
 * _current has moved on.
 */
#pragma once
#include "Audio/Voices/ITtsService.h"
#include "Audio/Voices/NonverbalVoicePicker.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"

#include <map>

class AudioSource;
class Clocks;
class ISfxManager;
class ITtsCatalog;
class ThreadPool;
class WebClient;
struct NpcRegistry;

// Plays three kinds of voice on one audio source: the sounds of a character without words, the recording that the day's
// content names for a line, and speech that came in a message.
class TtsService final : public ITtsService, public IStartable, public Living {
public:
    TtsService(const Ref<AudioSource>& source, const ITtsCatalog& catalog, IPublisher<NpcTalkingChangedSignal>& talkingChanged,
               const NpcRegistry& npcs, ISfxManager& sfx, WebClient& web, ThreadPool& threads, const Clocks& clocks);

    void Start() override;
    // Cuts the voice and leaves its cleanup to the cancelled playback.
    void Dispose() { Stop(); }

    float PlaybackTimeSeconds() const override;
    Task<bool> SpeakAsync(DialogueLine line, NpcKey npcKey, bool replay, CancelToken token) override;
    Task<bool> SpeakAsync(NpcKey npcKey, std::string base64Mp3Data, CancelToken token) override;
    bool CanSpeak(const DialogueLine& line) const override;
    void Stop() override;

private:
    using Clip = std::shared_ptr<AudioClip>;
    using ClipSource = std::function<Task<Clip>(CancelToken)>;

    // One attempt to play a clip, from before loading until cleanup. Its address is its identity:
    // EndPlayback compares pointers to learn whether it's still the newest.
    struct Playback {
        CancelSource Cancellation;
        NpcKey Talking = NpcKey::None;  // once it has been announced
    };

    const NonverbalVoice* NonverbalVoiceOf(const DialogueLine& line) const;
    std::optional<std::string> WordsOf(const DialogueLine& line) const;  // the address of their recording
    // True if the wait for the clip's end wasn't cut and nothing failed. The gain multiplies
    // _baseVolume.
    Task<bool> RunPlayback(NpcKey npcKey, ClipSource loadClip, float gain, CancelToken token);
    Task<> WaitForPlayback(double clipSeconds, CancelToken token);
    void EndPlayback(const std::shared_ptr<Playback>& playback);
    Task<Clip> Fetch(std::string url, CancelToken token);
    Task<Clip> Decode(std::string bytes, std::string errorPrefix, CancelToken token);

    Ref<AudioSource> _source;
    const ITtsCatalog& _catalog;
    IPublisher<NpcTalkingChangedSignal>& _talkingChanged;
    const NpcRegistry& _npcs;
    ISfxManager& _sfx;
    WebClient& _web;
    ThreadPool& _threads;
    const Clocks& _clocks;
    const float _baseVolume;
    // Filled at a voice's first sound. Key and picker both point at the voice without owning it,
    // so the registry's voices must stay alive as long as this map.
    std::map<const NonverbalVoice*, NonverbalVoicePicker> _pickers;
    // Null when no playback is under way. It's set before the clip is loaded, so having a value
    // doesn't mean that something is heard.
    std::shared_ptr<Playback> _current;
};
