#include "Audio/AudioDevice.h"

#include "Audio/AudioClip.h"

#include <unordered_map>

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

struct AudioDevice::Output {
    struct Sound {
        std::shared_ptr<const AudioClip> clip;
        ALuint source = 0;
        ALuint buffer = 0;
    };

    ~Output() {
        Use();
        for (const auto& [voice, sound] : playing) Delete(sound);
        SetContext(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
    }

    // Two engines may play side by side, each on a context of its own.
    void Use() const { SetContext(context); }
    void SetContext(ALCcontext* current) const {
        setThreadContext ? void(setThreadContext(current)) : void(alcMakeContextCurrent(current));
    }

    static void Delete(const Sound& sound) {
        alSourceStop(sound.source);
        alDeleteSources(1, &sound.source);
        alDeleteBuffers(1, &sound.buffer);
    }
    static ALint StateOf(const Sound& sound) {
        ALint state = 0;
        alGetSourcei(sound.source, AL_SOURCE_STATE, &state);
        return state;
    }
    void ForgetEnded() {
        std::erase_if(playing, [](const auto& entry) {
            const bool ended = StateOf(entry.second) == AL_STOPPED;
            if (ended) Delete(entry.second);
            return ended;
        });
    }

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    PFNALCSETTHREADCONTEXTPROC setThreadContext = nullptr;
    std::unordered_map<Voice, Sound> playing;
    Voice last = 0;  // never given twice, unlike the device's own numbers
};

AudioDevice::AudioDevice(bool silent) {
    if (silent) return;
    auto output = std::make_unique<Output>();
    output->device = alcOpenDevice(nullptr);
    if (!output->device) return;
    output->context = alcCreateContext(output->device, nullptr);
    if (!output->context) return;
    if (alcIsExtensionPresent(output->device, "ALC_EXT_thread_local_context"))
        output->setThreadContext =
            reinterpret_cast<PFNALCSETTHREADCONTEXTPROC>(alcGetProcAddress(output->device, "alcSetThreadContext"));
    _output = std::move(output);
}

AudioDevice::~AudioDevice() = default;

AudioDevice::Voice AudioDevice::Start(const std::shared_ptr<const AudioClip>& clip, double from, float volume, bool loop) {
    if (!_output || clip->Channels() > 2 || clip->Samples().empty()) return 0;
    _output->Use();
    _output->ForgetEnded();
    Output::Sound sound{clip};
    alGetError();
    alGenSources(1, &sound.source);
    if (alGetError() != AL_NO_ERROR) return 0;  // more sounds than the device has voices: this one stays unheard
    alGenBuffers(1, &sound.buffer);
    const auto samples = clip->Samples();
    alBufferData(sound.buffer, clip->Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size_bytes()), clip->SampleRate());
    alSourcei(sound.source, AL_BUFFER, static_cast<ALint>(sound.buffer));
    alSourcei(sound.source, AL_LOOPING, loop ? AL_TRUE : AL_FALSE);
    alSourcei(sound.source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(sound.source, AL_GAIN, volume);
    alSourcef(sound.source, AL_SEC_OFFSET, static_cast<float>(from));
    alSourcePlay(sound.source);
    _output->playing.emplace(++_output->last, std::move(sound));
    return _output->last;
}

void AudioDevice::Stop(Voice voice) {
    if (!_output || !voice) return;
    _output->Use();
    const auto found = _output->playing.find(voice);
    if (found == _output->playing.end()) return;
    Output::Delete(found->second);
    _output->playing.erase(found);
}

void AudioDevice::SetVolume(Voice voice, float volume) {
    if (!_output) return;
    const auto found = _output->playing.find(voice);
    if (found == _output->playing.end()) return;
    _output->Use();
    alSourcef(found->second.source, AL_GAIN, volume);
}

void AudioDevice::SetPaused(bool paused) {
    if (!_output) return;
    _output->Use();
    for (const auto& [voice, sound] : _output->playing) {
        const ALint state = Output::StateOf(sound);
        if (paused && state == AL_PLAYING) alSourcePause(sound.source);
        if (!paused && state == AL_PAUSED) alSourcePlay(sound.source);
    }
}
