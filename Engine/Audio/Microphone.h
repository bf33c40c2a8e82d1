#pragma once
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"

#include <string>
#include <vector>

// What a microphone records into. It has its full length from the start.
struct MicrophoneClip {
    int Channels = 1;
    int Frequency = 0;
    std::vector<float> Samples;  // interleaved, from -1 to 1

    int SampleCount() const { return int(Samples.size()) / Channels; }  // of one channel
};

// The audio input: one recording at a time.
class IMicrophone {
public:
    virtual ~IMicrophone() = default;

    virtual std::vector<std::string> Devices() const = 0;
    // Null when the device can't be opened. The recording stops by itself when the clip is full.
    virtual std::shared_ptr<const MicrophoneClip> Start(const std::string& device, int seconds, int frequency) = 0;
    virtual void End() = 0;
    virtual bool IsRecording() const = 0;
    // How many samples have been recorded; 0 once the recording has stopped.
    virtual int Position() const = 0;
};

class Microphone final : public Living, public IMicrophone {
public:
    // A deaf microphone lists no devices. It is for runs that don't follow real time.
    explicit Microphone(bool isDeaf = false) : _isDeaf(isDeaf) {}

    std::vector<std::string> Devices() const override;
    std::shared_ptr<const MicrophoneClip> Start(const std::string& device, int seconds, int frequency) override;
    void End() override;
    bool IsRecording() const override { return _capture != nullptr; }
    int Position() const override { return _position; }

private:
    struct Capture;

    Task<> Record(std::shared_ptr<MicrophoneClip> clip, CancelToken token);

    const bool _isDeaf;
    std::shared_ptr<Capture> _capture;
    Lifetime _recording{*this};
    int _position = 0;
};
