#include "Audio/AudioPlayback.h"

#include "Audio/AudioClip.h"

#include <AL/al.h>
#include <AL/alext.h>

AudioPlayback::AudioPlayback(std::shared_ptr<const AudioClip> clip, double fromSeconds, bool loops)
    : _sampleRate(clip->SampleRate()),
      _reader(std::move(clip), fromSeconds, loops),
      _frames(FramesPerBuffer),
      _free(BufferCount) {
    alGenBuffers(static_cast<ALsizei>(_free.size()), _free.data());
    alGenSources(1, &_source);  // stays 0 when the output can't play any more sounds at once
    if (!_source) return;
    alSourcei(_source, AL_SOURCE_RESAMPLER_SOFT, alGetInteger(AL_NUM_RESAMPLERS_SOFT) - 1);  // the best is the last
    alSourcei(_source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);  // or headphones would get an imitation of distant loudspeakers
}

AudioPlayback::~AudioPlayback() {
    alSourceStop(_source);
    TakeBack(BufferCount - _free.size());
    alDeleteSources(1, &_source);
    alDeleteBuffers(static_cast<ALsizei>(_free.size()), _free.data());
}

void AudioPlayback::SetVolume(float volume) { alSourcef(_source, AL_GAIN, volume); }

bool AudioPlayback::Continue() {
    if (!_source) return false;
    TakeBack(static_cast<std::size_t>(Get(AL_BUFFERS_PROCESSED)));
    const std::size_t before = BufferCount - _free.size();
    while (!_free.empty() && Queue()) {}
    if (Get(AL_SOURCE_STATE) == AL_PLAYING) return true;

    // It hasn't begun, or what was on its way before ran out while more was decoded.
    TakeBack(before);
    if (_free.size() == BufferCount) return false;
    alSourcePlay(_source);
    return true;
}

int AudioPlayback::Get(int property) const {
    ALint value = 0;
    alGetSourcei(_source, property, &value);
    return value;
}

bool AudioPlayback::Queue() {
    const auto frames = _reader.Read(_frames);
    if (frames.empty()) return false;
    alBufferData(_free.back(), AL_FORMAT_STEREO16, frames.data(), static_cast<ALsizei>(frames.size_bytes()), _sampleRate);
    alSourceQueueBuffers(_source, 1, &_free.back());
    _free.pop_back();
    return true;
}

// The oldest ones, which have been heard.
void AudioPlayback::TakeBack(std::size_t count) {
    for (; count > 0; --count) alSourceUnqueueBuffers(_source, 1, &_free.emplace_back());
}
