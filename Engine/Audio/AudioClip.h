// A decoded sound, shared by all who play it.
#pragma once
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <vector>

class Assets;

class AudioClip {
public:
    // WAV, FLAC, Ogg or MP3. What can't be decoded throws an error that names the sound.
    static std::shared_ptr<AudioClip> FromFile(const std::filesystem::path& file);
    static std::shared_ptr<AudioClip> FromMemory(std::span<const std::byte> bytes, const std::string& name);
    static std::shared_ptr<AudioClip> Load(Assets& assets, const std::string& path);

    AudioClip(int channels, int sampleRate, std::vector<std::int16_t> samples);

    int Channels() const { return _channels; }
    int SampleRate() const { return _sampleRate; }
    double Length() const { return static_cast<double>(_samples.size()) / _channels / _sampleRate; }
    // The channels are interleaved.
    std::span<const std::int16_t> Samples() const { return _samples; }

private:
    int _channels;
    int _sampleRate;
    std::vector<std::int16_t> _samples;
};
