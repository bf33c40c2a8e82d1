/*
 * Keeps a list of the sounds that are wanted, and a thread that makes the output match it. The
 * calls of AudioDevice only edit the list under a lock and wake the thread. The thread copies the
 * list, plays from the copy without the lock, and then strikes off the voices that have ended.
 * Playing gives each voice a place, which counts its seconds by the clock, so that a sound can go
 * on from there when an output comes back.
 */
#include "Audio/AudioDevice.h"

#include "Audio/AudioClip.h"
#include "Audio/AudioPlayback.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace {

constexpr std::chrono::milliseconds TimeBetweenLooks(50);
constexpr double MostSecondsBetweenAttempts = 30;  // to open an output

// What should sound.
struct Sound {
    std::shared_ptr<const AudioClip> Clip;
    double From = 0;
    float Volume = 1;
    bool Loops = false;
};
using Sounds = std::map<AudioDevice::Voice, Sound>;

// The system's default output, opened for the thread that makes it.
class Output {
public:
    Output() : _device(alcOpenDevice(nullptr)), _context(_device ? alcCreateContext(_device, nullptr) : nullptr) {
        // The context is set for this thread alone, so the output has to be used and destroyed on
        // the thread that made it.
        alcSetThreadContext(_context);
    }
    Output(const Output&) = delete;
    ~Output() {
        // A context has to be let go before it is destroyed, and a device can only be closed after
        // its contexts.
        alcSetThreadContext(nullptr);
        if (_context) alcDestroyContext(_context);
        if (_device) alcCloseDevice(_device);
    }

    // False if there is none, and once it has been unplugged.
    bool IsThere() const {
        // Stays 0 without a context, so an output that failed to open counts as not there.
        ALCint isConnected = 0;
        if (_context) alcGetIntegerv(_device, ALC_CONNECTED, 1, &isConnected);
        return isConnected != 0;
    }
    void SetPaused(bool paused) { paused ? alcDevicePauseSOFT(_device) : alcDeviceResumeSOFT(_device); }

private:
    // Comes before the context, which is created from it: members are initialised in this order.
    ALCdevice* const _device;
    ALCcontext* const _context;
};

// Plays sounds on an output, which is opened again when it has disappeared. Meanwhile the sounds move on unheard, so that they
// are as far as the engine believes.
class Playing {
public:
    // Gives those that have ended. The seconds are those since the last call.
    std::vector<AudioDevice::Voice> Continue(const Sounds& sounds, bool isPaused, double seconds) {
        OpenOutput(seconds);
        if (_output) _output->SetPaused(isPaused);
        // Voices that were stopped lose their place, and with it their playback.
        std::erase_if(_places, [&](const auto& entry) { return !sounds.contains(entry.first); });
        std::vector<AudioDevice::Voice> ended;
        for (const auto& [voice, sound] : sounds) {
            const auto [found, isNew] = _places.try_emplace(voice, sound.From);
            // A new voice begins at its own start. The time since the last call may include a long
            // wait before it was wanted.
            if (!isNew) found->second.Seconds += seconds;
            if (Continue(sound, found->second)) continue;
            _places.erase(found);
            ended.push_back(voice);
        }
        return ended;
    }

private:
    struct Place {
        double Seconds;
        std::unique_ptr<AudioPlayback> Heard{};
    };

    void OpenOutput(double seconds) {
        if (_output && _output->IsThere()) return;
        // An output that has just vanished is replaced at once. After failures the waits are 2, 4,
        // 8, 16 and then 30 seconds, until a success sets the patience back to 1.
        _untilAttempt = _output ? 0 : _untilAttempt - seconds;
        // The playbacks hold sources and buffers of the output's context, so they go before it
        // does.
        for (auto& [voice, place] : _places) place.Heard.reset();
        _output.reset();
        if (_untilAttempt > 0) return;

        _output.emplace();
        if (_output->IsThere()) return void(_patience = 1);
        _output.reset();
        _untilAttempt = _patience = std::min(2 * _patience, MostSecondsBetweenAttempts);
    }
    bool Continue(const Sound& sound, Place& place) const {
        const double length = sound.Clip->Length();
        // Without an output the clock alone decides: a loop goes on, and any other sound ends when
        // its seconds reach the length.
        if (!_output) return sound.Loops || place.Seconds < length;
        if (!place.Heard) {
            // A loop of 10 seconds whose place is at 23 goes on from 3.
            const double from = sound.Loops ? std::fmod(place.Seconds, length) : place.Seconds;
            place.Heard = std::make_unique<AudioPlayback>(sound.Clip, from, sound.Loops);
        }
        place.Heard->SetVolume(sound.Volume);
        return place.Heard->Continue();
    }

    // Declared before the places, so it is destroyed after the playbacks in them.
    std::optional<Output> _output;
    double _untilAttempt = 0, _patience = 1;  // in seconds: where there is no device, each attempt fills the console
    std::map<AudioDevice::Voice, Place> _places;
};

}  // namespace

// The thread, and what it is told.
class AudioDevice::Player {
public:
    Player() : _thread([this] { Run(); }) {}
    ~Player() {
        // Wakes the thread if it waits, which without sounds or while paused it does with no time
        // limit.
        Change([this] { _isEnding = true; });
        _thread.join();
    }

    // Only a change may touch these.
    Sounds Wanted;
    bool IsPaused = false;

    template <class Function>
    void Change(const Function& change) {
        {
            const std::scoped_lock lock(_mutex);
            change();
            // Tells the thread of a change made while it was busy and not waiting, when the
            // notification alone would be lost.
            _hasChanged = true;
        }
        _changed.notify_one();
    }

private:
    void Run() {
        using Clock = std::chrono::steady_clock;
        // Lives on this thread's stack, so that the output is opened, used and closed on the same
        // thread.
        Playing playing;
        auto last = Clock::now();
        bool wasPaused = false;
        std::unique_lock lock(_mutex);
        while (!_isEnding) {
            Sounds wanted = Wanted;
            const bool isPaused = IsPaused;
            lock.unlock();
            const auto now = Clock::now();
            const std::chrono::duration<double> elapsed = now - std::exchange(last, now);
            // The time that has passed belongs to the state before this round, so it counts as 0
            // if that was a pause, even if the pause has just ended.
            const auto ended = playing.Continue(wanted, isPaused, std::exchange(wasPaused, isPaused) ? 0 : elapsed.count());
            wanted.clear();  // clips leave memory with their last holder
            lock.lock();

            // Otherwise the next round would find the voice without a place and start it anew. One
            // that was stopped in the meantime is simply not found.
            for (const Voice voice : ended) Wanted.erase(voice);
            const auto hasChanged = [this] { return std::exchange(_hasChanged, false); };
            if (Wanted.empty() || IsPaused)
                _changed.wait(lock, hasChanged);
            else
                _changed.wait_for(lock, TimeBetweenLooks, hasChanged);
        }
    }

    std::mutex _mutex;
    std::condition_variable _changed;
    bool _hasChanged = false, _isEnding = false;
    std::thread _thread;  // last: it uses all of the above
};

AudioDevice::AudioDevice(bool silent) : _player(silent ? nullptr : std::make_unique<Player>()) {}

AudioDevice::~AudioDevice() = default;

AudioDevice::Voice AudioDevice::Start(std::shared_ptr<const AudioClip> clip, double from, float volume, bool loop) {
    if (!_player) return 0;
    // Counts up before use, so the first voice is 1 and 0 stays free for none. The change has run
    // by the time Change returns, so the number is ready below.
    _player->Change([&] { _player->Wanted.emplace(++_last, Sound{std::move(clip), from, volume, loop}); });
    return _last;
}

void AudioDevice::Stop(Voice voice) {
    if (_player && voice) _player->Change([&] { _player->Wanted.erase(voice); });
}

void AudioDevice::SetVolume(Voice voice, float volume) {
    if (!_player || !voice) return;
    _player->Change([&] {
        const auto found = _player->Wanted.find(voice);
        if (found != _player->Wanted.end()) found->second.Volume = volume;
    });
}

void AudioDevice::SetPaused(bool paused) {
    if (_player) _player->Change([&] { _player->IsPaused = paused; });
}
