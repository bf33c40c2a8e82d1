/*
 * Decodes a sound to find out whether it is short enough to be kept as samples. Longer ones keep
 * their encoded file and a frame count instead, and the two constructors stand for these two
 * forms. Load and FromMemory only add names to the errors that Decode throws.
 */
#include "Audio/AudioClip.h"

#include "Assets/Assets.h"
#include "Assets/DecodedSize.h"
#include "Audio/AudioDecoder.h"

#include <algorithm>
#include <stdexcept>

namespace {

constexpr std::size_t MostKeptDecoded = 1 << 20;  // in bytes: 8 seconds of music, 20 of speech

std::shared_ptr<AudioClip> Decode(std::string&& file) {
    AudioDecoder decoder(file);
    const int channels = decoder.Channels(), rate = decoder.SampleRate();
    // Only reading on until nothing comes tells how long a clip really is.
    std::vector<std::int16_t> samples(MostKeptDecoded / sizeof(std::int16_t) / channels * channels);
    // The buffer has room for 524288 samples, rounded down to whole frames: with three channels
    // that is 524286.
    const std::size_t count = decoder.Read(samples).size();
    // Only a buffer that isn't full proves that the sound has ended. One that fills it exactly is
    // treated as long.
    if (count < samples.size())
        return std::make_shared<AudioClip>(channels, rate, std::vector(samples.begin(), samples.begin() + std::ptrdiff_t(count)));

    // The decoder may report fewer frames than were just read, so the count is at least those.
    const auto frames = std::max<std::int64_t>(decoder.FrameCount(), std::int64_t(count) / channels);
    // Counts the size as if it were decoded: 33554432 samples, which for stereo are 16777216
    // frames, or about 349 seconds at 48000 a second.
    if (frames > std::int64_t(MostDecodedBytes / sizeof(std::int16_t)) / channels) throw std::runtime_error("It is too long.");
    return std::make_shared<AudioClip>(channels, rate, frames, std::move(file));
}

}  // namespace

// Expects whole frames and at least one channel, as the frame count is a division by the channels.
AudioClip::AudioClip(int channels, int sampleRate, std::vector<std::int16_t> samples)
    : _channels(channels),
      _sampleRate(sampleRate),
      _frameCount(std::int64_t(samples.size()) / channels),
      _samples(std::move(samples)) {}

AudioClip::AudioClip(int channels, int sampleRate, std::int64_t frameCount, std::string file)
    : _channels(channels), _sampleRate(sampleRate), _frameCount(frameCount), _file(std::move(file)) {}

std::shared_ptr<AudioClip> AudioClip::FromMemory(std::string file, const std::string& name) {
    try {
        return Decode(std::move(file));
    } catch (const std::runtime_error& error) { throw std::runtime_error(name + " is no sound: " + error.what()); }
}

std::shared_ptr<AudioClip> AudioClip::Load(Assets& assets, const std::string& path) {
    // Stays outside the try, because its error is an AssetError with the path already.
    std::string file = assets.ReadBytes(path);
    try {
        return FromMemory(std::move(file), assets.PathOf(path));
    } catch (const std::runtime_error& error) { throw AssetError(error.what()); }
}
