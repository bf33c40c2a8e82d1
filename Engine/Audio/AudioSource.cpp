/*
 * Keeps the time at which playback would have begun at the clip's first sample, and derives
 * position and end from it. The device is only told what to play and is never asked how far it is.
 */
#include "Audio/AudioSource.h"

#include "Maths/Numbers.h"
#include "Runtime/Engine.h"

AudioDevice& AudioSource::Device() const { return GetEngine().Get<AudioDevice>(); }

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
    if (clip == Clip()) return;
    Stop();
    _clip = std::move(clip);
}

void AudioSource::SetVolume(float volume) {
    _volume = Clamp01(volume);
    Device().SetVolume(_voice, _volume);
}

void AudioSource::SetLoops(bool loop) {
    // The device takes the looping only when a voice starts, so a playing clip starts again where
    // it was. The position is read first, as it depends on the old setting.
    if (loop == _loop) return;
    const bool wasPlaying = IsPlaying();
    const double position = Position();
    _loop = loop;
    if (wasPlaying) Start(position);
}

void AudioSource::Play() {
    if (IsActive()) Start(0);
}

void AudioSource::Start(double from) {
    Stop();
    if (!Clip()) return;
    // Started at 100 from second 3, this is 97, so 3 seconds have elapsed.
    _startedAt = GetEngine().Get<Clocks>().Unscaled() - from;
    _voice = Device().Start(Clip(), from, _volume, _loop);
}

void AudioSource::Stop() {
    if (!_startedAt) return;
    _startedAt.reset();
    Device().Stop(std::exchange(_voice, 0));
}

double AudioSource::Elapsed() const { return GetEngine().Get<Clocks>().Unscaled() - *_startedAt; }

bool AudioSource::IsPlaying() const {
    return _startedAt && Clip()->Length() > 0 && (_loop || !Clocks::HasReached(Clip()->Length(), Elapsed()));
}

double AudioSource::Position() const { return IsPlaying() ? std::fmod(Elapsed(), Clip()->Length()) : 0; }

void AudioSource::PlayOneShot(const std::shared_ptr<const AudioClip>& clip, float volume) {
    // The voice isn't kept, so Stop and later volume changes don't reach it.
    if (clip && IsActive()) Device().Start(clip, 0, _volume * Clamp01(volume), false);
}
