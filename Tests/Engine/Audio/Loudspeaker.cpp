/*
 * Takes the place of some OpenAL functions, so that a program under test opens a loopback device
 * whose sound is rendered on request. A Loudspeaker registers itself in a global pointer; while it
 * is set, the functions below serve that object, and otherwise they pass the call on to the
 * library. Creating a context publishes the device, Listen renders from it, and closing withdraws
 * it, with the mutex keeping these apart.
 */
#include "Engine/Audio/Loudspeaker.h"

#include <array>
#include <chrono>
#include <cmath>
#include <stdexcept>
#include <thread>

#include <dlfcn.h>

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace {

// There is room for one at a time. The functions below read it once into a local variable, so that
// their check and their use see the same value.
std::atomic<Loudspeaker*> loudspeaker = nullptr;

// The library's own function behind the one below that has its name.
template <class Function>
Function* Real(Function*, const char* name) {
    // RTLD_NEXT searches behind the program itself. A plain call by name would end up in the
    // replacement again and never return. The first argument only supplies the type.
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

Loudspeaker::Loudspeaker(int sampleRate) : SampleRate(sampleRate) { loudspeaker = this; }

Loudspeaker::~Loudspeaker() { loudspeaker = nullptr; }

std::vector<StereoFrame> Loudspeaker::Listen(int frames) {
    // Starts out as zeros, so without an open, running and plugged-in device the result is silence
    // of the full length.
    std::vector<std::array<float, 2>> heard(static_cast<std::size_t>(frames));
    {
        // Held while rendering, so that the device can't be closed in the middle of it.
        const std::scoped_lock lock(Mutex);
        if (Device && !IsPaused && IsPluggedIn) alcRenderSamplesSOFT(static_cast<ALCdevice*>(Device), heard.data(), frames);
    }
    std::vector<StereoFrame> samples;
    // 16-bit samples become fractions of 32768 in the mixer. Scaling back with rounding returns
    // 1000 as 1000, which lets tests compare exact numbers.
    const auto toSample = [](float value) { return static_cast<std::int16_t>(std::lround(value * 32768)); };
    for (const auto [left, right] : heard) samples.push_back({toSample(left), toSample(right)});
    return samples;
}

std::vector<StereoFrame> Loudspeaker::ListenToSound(std::size_t frames) {
    std::vector<StereoFrame> sound;
    for (int silences = 0; sound.size() < frames;) {
        // Single frames, so that nothing beyond the last wanted one is taken from the device.
        const StereoFrame heard = Listen(1).front();
        if (heard.Left || heard.Right) {
            sound.push_back(heard);
            silences = 0;
        } else {
            // Counts silent frames in a row. With a millisecond of sleep after each, it gives up
            // after 20 seconds at the least.
            if (++silences > 20'000) throw std::runtime_error("Nothing is heard");
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    return sound;
}

// The program's own functions go before those of the shared library.
extern "C" {

ALCdevice* alcOpenDevice(const ALCchar* name) {
    Loudspeaker* const speaker = loudspeaker;
    if (!speaker) return Real(&alcOpenDevice, "alcOpenDevice")(name);
    // Null is how OpenAL reports that a device couldn't be opened.
    return speaker->IsPluggedIn ? alcLoopbackOpenDeviceSOFT(nullptr) : nullptr;
}

ALCcontext* alcCreateContext(ALCdevice* device, const ALCint* attributes) {
    Loudspeaker* const speaker = loudspeaker;
    const auto create = Real(&alcCreateContext, "alcCreateContext");
    if (!speaker) return create(device, attributes);
    // A loopback device must be told its output format. Two floats a frame match the arrays that
    // Listen renders into. These attributes replace the caller's, and the 0 ends the list.
    const ALCint format[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, speaker->SampleRate, 0};
    ALCcontext* const context = create(device, format);
    const std::scoped_lock lock(speaker->Mutex);
    // Only now, with a context and a format, can Listen render from it.
    speaker->Device = device;
    return context;
}

ALCboolean alcCloseDevice(ALCdevice* device) {
    if (Loudspeaker* const speaker = loudspeaker) {
        const std::scoped_lock lock(speaker->Mutex);
        // Withdrawn before it is closed: a Listen under way finishes first, and a later one finds
        // no device and stays silent.
        speaker->Device = nullptr;
    }
    return Real(&alcCloseDevice, "alcCloseDevice")(device);
}

void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
    Real(&alcGetIntegerv, "alcGetIntegerv")(device, what, size, values);
    Loudspeaker* const speaker = loudspeaker;
    // The loopback device knows nothing of the pretended plug, so the library's answer is
    // overwritten.
    if (speaker && what == ALC_CONNECTED) *values = speaker->IsPluggedIn;
}

void alcDevicePauseSOFT(ALCdevice* device) {
    // Listen renders nothing while this is set, so the sound stands still and later goes on with
    // the very next frame.
    if (Loudspeaker* const speaker = loudspeaker)
        speaker->IsPaused = true;
    else
        Real(&alcDevicePauseSOFT, "alcDevicePauseSOFT")(device);
}

void alcDeviceResumeSOFT(ALCdevice* device) {
    if (Loudspeaker* const speaker = loudspeaker)
        speaker->IsPaused = false;
    else
        Real(&alcDeviceResumeSOFT, "alcDeviceResumeSOFT")(device);
}
}
