/*
 * Turns a clip into stereo frames, from its decoded samples or through a decoder of its own. Read
 * fills the target with pieces from ReadOn, which moves the frame on, and goes back to the start
 * when a loop runs out.
 */
#include "Audio/AudioReader.h"

#include "Audio/AudioClip.h"

#include <algorithm>
#include <cmath>

AudioReader::AudioReader(std::shared_ptr<const AudioClip> clip, double fromSeconds, bool loops)
    : _clip(std::move(clip)), _channels(static_cast<std::size_t>(_clip->Channels())), _loops(loops) {
    if (!_clip->File().empty()) _decoder.emplace(_clip->File());
    if (fromSeconds > 0) MoveTo(static_cast<std::size_t>(std::lround(fromSeconds * _clip->SampleRate())));
}

std::span<StereoFrame> AudioReader::Read(std::span<StereoFrame> target) {
    std::size_t count = 0;
    while (count < target.size()) {
        const auto samples = ReadOn(target.size() - count);
        for (std::size_t i = 0; i < samples.size(); i += _channels)
            target[count++] = {samples[i], samples[_channels > 1 ? i + 1 : i]};  // of surround sound the front
        // A short piece isn't the end, only an empty one is. For 8192 frames, a loop of 5000 gives
        // 5000, then nothing, then 3192 from its start.
        if (!samples.empty()) continue;
        if (!_loops || _frame == 0) break;  // an empty clip would go round forever
        MoveTo(0);
    }
    return target.first(count);
}

void AudioReader::MoveTo(std::size_t frame) {
    _frame = frame;
    if (_decoder) _decoder->MoveTo(static_cast<std::int64_t>(frame));
}

std::span<const std::int16_t> AudioReader::ReadOn(std::size_t mostFrames) {
    std::span<const std::int16_t> samples;
    if (_decoder) {
        // The span returned points into this buffer, so it holds only until the next call.
        _decoded.resize(mostFrames * _channels);
        samples = _decoder->Read(_decoded);
    } else {
        const auto all = _clip->Samples();
        // A start beyond the end gives an empty piece.
        const std::size_t start = std::min(_frame * _channels, all.size());
        samples = all.subspan(start, std::min(mostFrames * _channels, all.size() - start));
    }
    _frame += samples.size() / _channels;
    return samples;
}
