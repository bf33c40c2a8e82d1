/*
 * Gives a music or ambience lane its two audio sources and the state for crossfading between them:
 * the active channel, the asset last asked for and the duck multiplier. A subclass supplies the
 * bus volume. The templated bodies that aren't inline are outside this header, and the extern
 * lines at its end cover music and ambience, so another asset type needs an instantiation of its
 * own.
 */
#pragma once
#include "Audio/IAudioLaneManager.h"
#include "Injection/Named.h"
#include "Tasks/Task.h"

#include <array>

class AudioSource;
class Clocks;
class IAudioClipRegistry;

// Plays on two sources in turn. What a source sounds like is its own volume times the duck multiplier.
// Fades follow the game's time, ducking doesn't.
template <IAudioLaneAsset T>
class AbstractAudioLaneManager : public IAudioLaneManager<T>, public Living {
public:
    using SourceA = Named<"sourceA", Ref<AudioSource>>;
    using SourceB = Named<"sourceB", Ref<AudioSource>>;

    void Dispose();

    Asset<T> Current() const override { return _current; }
    void Play(const Asset<T>& asset, float fadeSeconds, float volumeMultiplier = 1) override;
    void Stop(float fadeSeconds) override;
    void SetDuckMultiplier(float multiplier, float fadeSeconds) override;

protected:
    // SourceA and SourceB wrap the same Ref type under different names, so swapped arguments don't
    // compile. A becomes channel 0 and B channel 1.
    AbstractAudioLaneManager(std::string name, SourceA sourceA, SourceB sourceB, IAudioClipRegistry& clips, const Clocks& clocks)
        : _name(std::move(name)), _channels{{{sourceA.Value}, {sourceB.Value}}}, _clips(clips), _clocks(clocks) {}

    virtual float BusVolume() const = 0;

private:
    struct Channel {
        Ref<AudioSource> Source;  // holds the clip
        float Volume = 0;
    };
    using ChannelIndex = std::optional<std::size_t>;

    CancelToken Restart(CancelSource& work);
    Task<> PlayAsync(Asset<T> asset, float fadeSeconds, float volumeMultiplier, CancelToken token);
    Task<> CrossfadeAsync(ChannelIndex incoming, float target, ChannelIndex outgoing, float seconds, CancelToken token);
    Task<> DuckAsync(float target, float seconds, CancelToken token);
    void StopAndRelease(ChannelIndex channel);
    // An empty index counts as silence, so a crossfade that has no sound on one side can still ask
    // for its volume.
    float VolumeOf(ChannelIndex channel) const { return channel ? _channels[*channel].Volume : 0; }
    void SetVolume(ChannelIndex channel, float volume);
    void ApplyDuck(float multiplier);

    const std::string _name;
    std::array<Channel, 2> _channels;
    // Held by reference, as are the clocks: both must outlive the lane.
    IAudioClipRegistry& _clips;
    const Clocks& _clocks;
    CancelSource _fade, _load, _duck;
    // Index 1 is sourceB, so a fresh lane counts B as its active channel before anything has
    // played.
    ChannelIndex _active = 1;
    float _duckMultiplier = 1;
    bool _isDisposed = false;
    Asset<T> _current;
};

extern template class AbstractAudioLaneManager<MusicAsset>;
extern template class AbstractAudioLaneManager<AmbienceAsset>;
