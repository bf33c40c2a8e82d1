#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

class Assets;

// A sound, shared by all who play it. A short one is kept decoded. Of a long one, such as a piece of music, only the file is
// kept, and an AudioReader decodes it while it plays.
class AudioClip {
public:
    // WAV, FLAC, Ogg or MP3. What can't be decoded, or would take up more than MostDecodedBytes, throws an error that names it.
    static std::shared_ptr<AudioClip> FromMemory(std::string file, const std::string& name);
    static std::shared_ptr<AudioClip> Load(Assets& assets, const std::string& path);

    // The samples of the channels are interleaved.
    AudioClip(int channels, int sampleRate, std::vector<std::int16_t> samples);
    AudioClip(int channels, int sampleRate, std::int64_t frameCount, std::string file);

    int Channels() const { return _channels; }
    int SampleRate() const { return _sampleRate; }
    double Length() const { return static_cast<double>(_frameCount) / _sampleRate; }

    // One of the two is empty.
    std::span<const std::int16_t> Samples() const { return _samples; }
    const std::string& File() const { return _file; }

private:
    int _channels;
    int _sampleRate;
    std::int64_t _frameCount;
    std::vector<std::int16_t> _samples;
    std::string _file;
};
