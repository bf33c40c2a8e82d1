#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

// Decodes a sound file that lies in memory: WAV, FLAC, Ogg or MP3.
class AudioDecoder {
public:
    // The file must outlive the decoder. Throws what is wrong with it.
    explicit AudioDecoder(std::string_view file);
    ~AudioDecoder();

    int Channels() const;
    int SampleRate() const;
    // As the file claims it, which may be wrong.
    std::int64_t FrameCount() const;

    // Gives the next frames, whose channels are interleaved, as far as there are any and they fit in.
    std::span<std::int16_t> Read(std::span<std::int16_t> target);
    void MoveTo(std::int64_t frame);

private:
    struct State;
    std::unique_ptr<State> _state;
};
