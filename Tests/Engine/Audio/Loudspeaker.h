#pragma once
#include "Audio/AudioReader.h"

#include <atomic>
#include <mutex>
#include <vector>

// While there is one, it stands in for the system's audio device, and plays only what a test listens to.
class Loudspeaker {
public:
    explicit Loudspeaker(int sampleRate);
    ~Loudspeaker();
    Loudspeaker(const Loudspeaker&) = delete;

    // What is heard during the next frames.
    std::vector<StereoFrame> Listen(int frames);
    // Listens until so many frames weren't silent, and gives those. Waits for whoever is opening or decoding something.
    std::vector<StereoFrame> ListenToSound(std::size_t frames);

    const int SampleRate;
    std::atomic<bool> IsPaused = false, IsPluggedIn = true;
    std::mutex Mutex;
    void* Device = nullptr;  // while it is open
};
