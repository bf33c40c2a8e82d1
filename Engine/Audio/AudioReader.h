#pragma once
#include "Audio/AudioDecoder.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

class AudioClip;

struct StereoFrame {
    std::int16_t Left = 0, Right = 0;
};

// Reads a clip piece by piece from any place on, always as two channels. One that loops goes round without a seam.
class AudioReader {
public:
    AudioReader(std::shared_ptr<const AudioClip> clip, double fromSeconds, bool loops);

    // Gives the next frames: as many as fit in, unless the clip ends.
    std::span<StereoFrame> Read(std::span<StereoFrame> target);

private:
    void MoveTo(std::size_t frame);
    std::span<const std::int16_t> ReadOn(std::size_t mostFrames);

    const std::shared_ptr<const AudioClip> _clip;
    const std::size_t _channels;
    const bool _loops;
    std::optional<AudioDecoder> _decoder;  // of a clip that isn't kept decoded
    std::vector<std::int16_t> _decoded;
    std::size_t _frame = 0;
};
