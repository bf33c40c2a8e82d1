/*
 * Plays one sound at a time on two channels, crossfading from the active one to the other. Play
 * loads the clip, PlayAsync starts it on the idle channel and CrossfadeAsync moves the volumes.
 * Loading, fading and ducking have their own cancel sources, so a new duck leaves a running fade
 * alone. Channel volumes are stored without the duck and multiplied by it when they go to the
 * sources.
 */
#include "Audio/AbstractAudioLaneManager.h"

#include "Audio/AudioClipRegistry.h"
#include "Audio/AudioSource.h"
#include "Foundation/KivoWorldLog.h"
#include "Maths/Numbers.h"
#include "Records/TypeName.h"

template <IAudioLaneAsset T>
void AbstractAudioLaneManager<T>::Dispose() {
    _isDisposed = true;
    _current = {};
    for (CancelSource* work : {&_fade, &_load, &_duck}) work->Cancel();
    // Cleared first, because StopAndRelease leaves the active channel playing.
    _active.reset();
    StopAndRelease(0);
    StopAndRelease(1);
}

template <IAudioLaneAsset T>
void AbstractAudioLaneManager<T>::Play(const Asset<T>& asset, float fadeSeconds, float volumeMultiplier) {
    if (_isDisposed) return;
    if (!asset) return KivoWorldLog.Error(_name + ": cannot play a null " + std::string(ShortTypeName<T>()));
    _current = asset;
    // A fade under way is cut short: its outgoing channel stops, while its incoming one keeps the
    // volume it has reached until the new clip has loaded.
    _fade.Cancel();
    PlayAsync(asset, fadeSeconds, volumeMultiplier, Restart(_load)).Forget();
}

template <IAudioLaneAsset T>
void AbstractAudioLaneManager<T>::Stop(float fadeSeconds) {
    if (_isDisposed) return;
    _current = {};
    _load.Cancel();
    // Emptying _active lets the fade release that channel at its end.
    CrossfadeAsync({}, 0, std::exchange(_active, {}), fadeSeconds, Restart(_fade)).Forget();
}

template <IAudioLaneAsset T>
void AbstractAudioLaneManager<T>::SetDuckMultiplier(float multiplier, float fadeSeconds) {
    if (!_isDisposed) DuckAsync(Clamp01(multiplier), fadeSeconds, Restart(_duck)).Forget();
}

template <IAudioLaneAsset T>
CancelToken AbstractAudioLaneManager<T>::Restart(CancelSource& work) {
    work.Cancel();
    // Work begun earlier keeps its cancelled token; the fresh source affects just what starts now.
    return work = CancelSource();
}

template <IAudioLaneAsset T>
Task<> AbstractAudioLaneManager<T>::PlayAsync(Asset<T> asset, float fadeSeconds, float volumeMultiplier, CancelToken token) {
    auto clip = co_await _clips.LoadAsync(asset->Clip, token);
    // A newer Play or a Stop came during loading, so the channels are no longer this call's to
    // change.
    if (token.IsCancelled()) co_return;
    if (!clip) co_return KivoWorldLog.Error(_name + ": could not load clip for '" + SoundName(asset.Path()) + "'");

    // Channel 0 active gives 1; channel 1 or none gives 0.
    const std::size_t incoming = _active == 0 ? 1 : 0;
    // A multiplier of 1, gain of 0.5 and bus volume of 0.8 give 0.4. A product above 1 is clamped
    // in SetVolume.
    const float target = volumeMultiplier * asset->Gain * BusVolume();
    // Without a fade the loop in CrossfadeAsync never runs, so the full volume has to be set here.
    SetVolume(incoming, fadeSeconds > 0 ? 0 : target);
    if (const auto source = _channels[incoming].Source.Lock()) {
        source->SetClip(std::move(clip));
        source->SetLoops(asset->Loop);
        source->Play();
    }
    // The incoming channel becomes active before the fade starts, which keeps an older fade that
    // is just ending from stopping it.
    CrossfadeAsync(incoming, target, std::exchange(_active, incoming), fadeSeconds, Restart(_fade)).Forget();
}

// Without an incoming channel it is a fade-out.
template <IAudioLaneAsset T>
Task<> AbstractAudioLaneManager<T>::CrossfadeAsync(ChannelIndex incoming, float target, ChannelIndex outgoing, float seconds,
                                                   CancelToken token) {
    if (!incoming && !outgoing) co_return;
    const float incomingStart = VolumeOf(incoming), outgoingStart = VolumeOf(outgoing);
    // With 2 seconds and a step of 0.5, the part is 0.25: an outgoing 0.8 falls to 0.6 and an
    // incoming channel on its way from 0 to 0.4 reaches 0.1.
    for (float elapsed = 0; elapsed < seconds && !token.IsCancelled();) {
        elapsed += _clocks.Delta();
        const float part = Clamp01(elapsed / seconds);
        SetVolume(incoming, std::lerp(incomingStart, target, part));
        SetVolume(outgoing, outgoingStart * (1 - part));
        // Cancellation is swallowed here so that the outgoing channel is still released below.
        co_await Quietly(NextFrame(token));
    }
    StopAndRelease(outgoing);
}

template <IAudioLaneAsset T>
Task<> AbstractAudioLaneManager<T>::DuckAsync(float target, float seconds, CancelToken token) {
    const float start = _duckMultiplier;
    for (float elapsed = 0; elapsed < seconds;) {
        // Cancellation leaves the method here, so the old target isn't applied over a newer duck,
        // which starts from the multiplier reached so far.
        co_await NextFrame(token);
        elapsed += _clocks.UnscaledDelta();
        ApplyDuck(std::lerp(start, target, Clamp01(elapsed / seconds)));
    }
    ApplyDuck(target);
}

// A cancelled fade ends a frame later, when a newer sound may have taken over its channel.
template <IAudioLaneAsset T>
void AbstractAudioLaneManager<T>::StopAndRelease(ChannelIndex channel) {
    if (!channel || channel == _active) return;
    if (const auto source = _channels[*channel].Source.Lock()) {
        source->Stop();
        source->SetClip(nullptr);
    }
    SetVolume(channel, 0);
}

template <IAudioLaneAsset T>
void AbstractAudioLaneManager<T>::SetVolume(ChannelIndex channel, float volume) {
    // An empty channel is ignored, which lets a crossfade have just one side.
    if (!channel) return;
    _channels[*channel].Volume = Clamp01(volume);
    ApplyDuck(_duckMultiplier);
}

template <IAudioLaneAsset T>
void AbstractAudioLaneManager<T>::ApplyDuck(float multiplier) {
    _duckMultiplier = multiplier;
    // Scales the stored volumes without changing them, so a multiplier of 1 brings back the full
    // level: 0.4 ducked by 0.5 plays at 0.2, then at 0.4 again.
    for (const Channel& channel : _channels)
        if (const auto source = channel.Source.Lock()) source->SetVolume(channel.Volume * multiplier);
}

// The template's bodies are in this .cpp, so another asset type needs its own line here or it
// won't link.
template class AbstractAudioLaneManager<MusicAsset>;
template class AbstractAudioLaneManager<AmbienceAsset>;
