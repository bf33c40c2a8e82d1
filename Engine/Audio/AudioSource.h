// Plays a clip. What plays and how far it is follows from the engine's clock alone, so nothing changes without an audio device.
#pragma once
#include "Assets/Asset.h"
#include "Audio/AudioClip.h"
#include "Audio/AudioDevice.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class AudioSource final : public Component {
public:
    const std::shared_ptr<AudioClip>& Clip() const { return _clip.Share(); }
    void SetClip(std::shared_ptr<AudioClip> clip);  // changing the clip stops playback
    float Volume() const { return _volume; }        // 0 to 1
    void SetVolume(float volume);
    bool Loops() const { return _loop; }
    void SetLoops(bool loop);

    // From the start, also while it plays.
    void Play();
    void Stop();
    bool IsPlaying() const;
    // Seconds into the clip; 0 when it doesn't play.
    double Position() const;

    // Plays a clip to its end, mixed with whatever else this source plays.
    void PlayOneShot(const std::shared_ptr<const AudioClip>& clip, float volume = 1);

protected:
    void OnDisabled() override { Stop(); }

private:
    void Start(double from);
    double Elapsed() const;
    AudioDevice& Device() const;

    Asset<AudioClip> _clip;
    float _volume = 1;
    bool _loop = false;

    std::optional<double> _startedAt;  // on the unscaled clock, which stands still while the application is paused
    AudioDevice::Voice _voice = 0;

public:
    using Serialised = Members<AudioSource, &AudioSource::_clip, &AudioSource::_volume, &AudioSource::_loop>;
};
