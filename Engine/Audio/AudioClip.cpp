#include "Audio/AudioClip.h"

#include "Assets/Assets.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <stdexcept>

#include <sndfile.h>

namespace {

std::shared_ptr<AudioClip> Decode(SNDFILE* opened, const SF_INFO& info, const std::string& name) {
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> file(opened, &sf_close);
    if (!file || info.channels < 1 || info.samplerate < 1)
        throw std::runtime_error(name + " is no sound: " + sf_strerror(opened));
    // The length in the header can be wrong, so read on until nothing comes.
    std::vector<std::int16_t> samples, part(static_cast<std::size_t>(info.channels) * 4096);
    constexpr sf_count_t mostBelievedFrames = 20'000'000;
    samples.reserve(
        static_cast<std::size_t>(std::clamp<sf_count_t>(info.frames, 0, mostBelievedFrames) * std::min(info.channels, 2)));
    while (const auto frames = sf_readf_short(file.get(), part.data(), 4096)) {
        if (frames < 0) break;
        samples.insert(samples.end(), part.begin(), part.begin() + frames * info.channels);
    }
    return std::make_shared<AudioClip>(info.channels, info.samplerate, std::move(samples));
}

struct Memory {
    std::span<const std::byte> bytes;
    sf_count_t at = 0;

    sf_count_t Size() const { return static_cast<sf_count_t>(bytes.size()); }
    static Memory& Of(void* data) { return *static_cast<Memory*>(data); }
};

sf_count_t Seek(sf_count_t offset, int from, void* data) {
    Memory& memory = Memory::Of(data);
    const sf_count_t start = from == SEEK_CUR ? memory.at : from == SEEK_END ? memory.Size() : 0;
    return memory.at = std::clamp<sf_count_t>(start + offset, 0, memory.Size());
}

sf_count_t Read(void* target, sf_count_t count, void* data) {
    Memory& memory = Memory::Of(data);
    count = std::clamp<sf_count_t>(count, 0, memory.Size() - memory.at);
    if (count > 0) std::memcpy(target, memory.bytes.data() + memory.at, static_cast<std::size_t>(count));
    memory.at += count;
    return count;
}

}  // namespace

AudioClip::AudioClip(int channels, int sampleRate, std::vector<std::int16_t> samples)
    : _channels(channels), _sampleRate(sampleRate), _samples(std::move(samples)) {}

std::shared_ptr<AudioClip> AudioClip::FromFile(const std::filesystem::path& file) {
    SF_INFO info{};
    SNDFILE* opened = sf_open(file.c_str(), SFM_READ, &info);
    return Decode(opened, info, file.string());
}

std::shared_ptr<AudioClip> AudioClip::FromMemory(std::span<const std::byte> bytes, const std::string& name) {
    SF_INFO info{};
    SF_VIRTUAL_IO io{[](void* data) { return Memory::Of(data).Size(); }, &Seek, &Read, nullptr,
                     [](void* data) { return Memory::Of(data).at; }};
    Memory memory{bytes};
    SNDFILE* opened = sf_open_virtual(&io, SFM_READ, &info, &memory);
    return Decode(opened, info, name);
}

std::shared_ptr<AudioClip> AudioClip::Load(Assets& assets, const std::string& path) {
    const std::string file = assets.ReadBytes(path);
    try {
        return FromMemory(std::as_bytes(std::span(file)), assets.PathOf(path));
    } catch (const std::runtime_error& error) { throw AssetError(error.what()); }
}
