/*
 * Lets libsndfile decode a sound that already lies in memory. The library asks for bytes through
 * callbacks, which get the State as their data pointer and move its read position. State sits on
 * the heap, so the address handed over on opening stays valid as long as the decoder. It also owns
 * the library's handle, and closes it when it goes.
 */
#include "Audio/AudioDecoder.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include <sndfile.h>

struct AudioDecoder::State {
    std::string_view Bytes;
    sf_count_t At = 0;
    SF_INFO Info{};
    SNDFILE* File = nullptr;

    explicit State(std::string_view bytes) : Bytes(bytes) {}
    State(const State&) = delete;
    ~State() { sf_close(File); }

    sf_count_t Size() const { return static_cast<sf_count_t>(Bytes.size()); }
    static State& Of(void* data) { return *static_cast<State*>(data); }

    static sf_count_t Seek(sf_count_t offset, int from, void* data) {
        State& file = Of(data);
        const sf_count_t start = from == SEEK_CUR ? file.At : from == SEEK_END ? file.Size() : 0;
        // The position stays between 0 and the size, which Read relies on for its subtraction. In
        // a file of 100 bytes, 10 past the end gives 100.
        return file.At = std::clamp<sf_count_t>(start + offset, 0, file.Size());
    }
    static sf_count_t Read(void* target, sf_count_t count, void* data) {
        State& file = Of(data);
        // At 90 of 100 bytes, a request for 64 gives 10.
        count = std::clamp<sf_count_t>(count, 0, file.Size() - file.At);
        if (count > 0) std::memcpy(target, file.Bytes.data() + file.At, static_cast<std::size_t>(count));
        file.At += count;
        return count;
    }
};

AudioDecoder::AudioDecoder(std::string_view file) : _state(std::make_unique<State>(file)) {
    // The null is the callback for writing, which a file opened to be read doesn't need.
    SF_VIRTUAL_IO io{[](void* data) { return State::Of(data).Size(); }, &State::Seek, &State::Read, nullptr,
                     [](void* data) { return State::Of(data).At; }};
    _state->File = sf_open_virtual(&io, SFM_READ, &_state->Info, _state.get());
    if (!_state->File || Channels() < 1 || SampleRate() < 1) throw std::runtime_error(sf_strerror(_state->File));
}

AudioDecoder::~AudioDecoder() = default;

int AudioDecoder::Channels() const { return _state->Info.channels; }
int AudioDecoder::SampleRate() const { return _state->Info.samplerate; }
std::int64_t AudioDecoder::FrameCount() const { return _state->Info.frames; }

std::span<std::int16_t> AudioDecoder::Read(std::span<std::int16_t> target) {
    const auto frames = sf_readf_short(_state->File, target.data(), static_cast<sf_count_t>(target.size()) / Channels());
    // The library counts frames, the span counts samples: 4096 stereo frames are 8192 samples.
    return target.first(static_cast<std::size_t>(std::max<sf_count_t>(frames, 0) * Channels()));
}

void AudioDecoder::MoveTo(std::int64_t frame) { sf_seek(_state->File, frame, SEEK_SET); }
