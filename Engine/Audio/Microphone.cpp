/*
 * Records from a capture device into a clip that the caller already holds. Start opens the device
 * and launches Record, which once a frame moves the samples that have arrived into the clip.
 * Capture owns the device, so dropping it stops and closes it.
 */
#include "Audio/Microphone.h"

#include <algorithm>

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

struct Microphone::Capture {
    explicit Capture(ALCdevice* device) : Device(device) { alcCaptureStart(Device); }
    Capture(const Capture&) = delete;
    ~Capture() {
        alcCaptureStop(Device);
        alcCaptureCloseDevice(Device);
    }

    // Gives how many samples it has written.
    int Read(float* into, int room) const {
        ALCint available = 0;
        alcGetIntegerv(Device, ALC_CAPTURE_SAMPLES, 1, &available);
        // Asking for more than is available would be an error and deliver nothing, and more than
        // the room would overrun the clip.
        const int count = std::min(available, room);
        alcCaptureSamples(Device, into, count);
        return count;
    }

    ALCdevice* Device;
};

std::vector<std::string> Microphone::Devices() const {
    std::vector<std::string> names;
    if (_isDeaf) return names;
    // The names stand one after the other, up to an empty one.
    for (const char* name = alcGetString(nullptr, ALC_CAPTURE_DEVICE_SPECIFIER); name && *name; name += names.back().size() + 1)
        names.emplace_back(name);
    return names;
}

std::shared_ptr<const MicrophoneClip> Microphone::Start(const std::string& device, int seconds, int frequency) {
    // Closes the device of an earlier recording first. That one is over even if the new one can't
    // start.
    End();
    if (_isDeaf || seconds <= 0 || frequency <= 0) return nullptr;
    // In samples of the single channel: 10 seconds at 16000 are 160000. It sizes the device's
    // buffer as well as the clip.
    const int length = seconds * frequency;
    ALCdevice* opened = alcCaptureOpenDevice(device.c_str(), ALCuint(frequency), AL_FORMAT_MONO_FLOAT32, length);
    if (!opened) return nullptr;

    _capture = std::make_shared<Capture>(opened);
    auto clip = std::make_shared<MicrophoneClip>(1, frequency, std::vector<float>(std::size_t(length)));
    _recording.Restart();
    Record(clip, _recording).Forget();
    return clip;
}

void Microphone::End() {
    _recording.End();
    _capture.reset();
    _position = 0;
}

Task<> Microphone::Record(std::shared_ptr<MicrophoneClip> clip, CancelToken token) {
    while (_position < clip->SampleCount()) {
        co_await NextFrame(token);
        _position += _capture->Read(clip->Samples.data() + _position, clip->SampleCount() - _position);
    }
    End();
}
