/*
 * Makes sound files in memory with libsndfile, decodes them with AudioClip and compares what an
 * AudioReader delivers. Encode and Warble supply the input, and ReadLeft collects the output in
 * uneven pieces. Short clips are checked by their samples; long ones, which are decoded only while
 * they are read, are checked against a second reading of the same clip.
 */
#include "Audio/AudioClip.h"
#include "Audio/AudioReader.h"
#include "Support/TemporaryFolder.h"

#include <cmath>
#include <iterator>

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sndfile.h>

namespace {

// The samples are interleaved, and sf_write_short counts single samples, not frames, so their
// number must be a multiple of the channels. The file has to be closed before it is read back, as
// only then is it complete.
std::string Encode(int format, int channels, const std::vector<std::int16_t>& samples) {
    const TemporaryFolder folder;
    const std::string path = folder.Path + "/sound";
    SF_INFO info{};
    info.samplerate = 8000;
    info.channels = channels;
    info.format = format;
    SNDFILE* const file = sf_open(path.c_str(), SFM_WRITE, &info);
    sf_write_short(file, samples.data(), static_cast<sf_count_t>(samples.size()));
    sf_close(file);
    std::ifstream written(path);
    return {std::istreambuf_iterator(written), {}};
}

// The phase drifts by up to 9 radians either way, so the pitch wanders. In a steady tone a jump by
// a whole period could pass unnoticed.
std::vector<std::int16_t> Warble(int samples) {
    std::vector<std::int16_t> sound;
    for (int i = 0; i < samples; ++i)
        sound.push_back(static_cast<std::int16_t>(9000 * std::sin(i * 0.1 + std::sin(i * 1e-4) * 9)));
    return sound;
}

// In pieces of an odd length.
std::vector<std::int16_t> ReadLeft(AudioReader reader, std::size_t frames) {
    std::vector<std::int16_t> heard;
    std::vector<StereoFrame> room(3001);
    while (heard.size() < frames) {
        const auto part = reader.Read(room);
        // An empty part is the end of a clip that doesn't loop; a looping one is left when enough
        // was heard. The last part may overshoot, hence the cut below.
        if (part.empty()) break;
        for (const auto& frame : part) heard.push_back(frame.Left);
    }
    heard.resize(std::min(heard.size(), frames));
    return heard;
}

TEST(AudioClip, DecodesFromMemoryAndIsHeardOnBothSides) {
    const auto stereo = AudioClip::FromMemory(Encode(SF_FORMAT_WAV | SF_FORMAT_PCM_16, 2, {1, 2, 3, 4}), "stereo.wav");
    EXPECT_EQ(stereo->SampleRate(), 8000);
    EXPECT_DOUBLE_EQ(stereo->Length(), 2 / 8000.0);
    const auto mono = AudioClip::FromMemory(Encode(SF_FORMAT_FLAC | SF_FORMAT_PCM_16, 1, {5, 6}), "mono.flac");

    std::vector<StereoFrame> room(5);
    // There is room for 5 frames, but four samples on two channels are only 2, and without looping
    // the reader stops there.
    const auto inStereo = AudioReader(stereo, 0, false).Read(room);
    ASSERT_EQ(inStereo.size(), 2u);
    EXPECT_EQ(inStereo[1].Left, 3);
    EXPECT_EQ(inStereo[1].Right, 4);
    // The loop fills the room with 5, 6, 5, 6, 5.
    const auto inMono = AudioReader(mono, 0, true).Read(room);
    ASSERT_EQ(inMono.size(), 5u);
    EXPECT_EQ(inMono[4].Left, 5);
    EXPECT_EQ(inMono[4].Right, 5);
}

TEST(AudioClip, ALongOneIsDecodedWhileItPlaysAndGoesRoundWithoutASeam) {
    constexpr int frames = 600'001;
    for (const int format : {SF_FORMAT_OGG | SF_FORMAT_VORBIS, SF_FORMAT_FLAC | SF_FORMAT_PCM_16}) {
        const auto clip = AudioClip::FromMemory(Encode(format, 1, Warble(frames)), "long");
        ASSERT_TRUE(clip->Samples().empty()) << "it is kept decoded";
        EXPECT_DOUBLE_EQ(clip->Length(), frames / 8000.0);

        // Twice the length is asked for, so a clip that ran on past its end would be noticed. This
        // reading is the yardstick rather than the samples of Warble, as Vorbis doesn't give those
        // back exactly.
        const auto once = ReadLeft(AudioReader(clip, 0, false), 2 * frames);
        ASSERT_EQ(once.size(), std::size_t(frames));
        // 50 seconds are 400'000 frames. The end comes after another 200'001, and again one whole
        // length later, so two seams are crossed.
        const auto rounds = ReadLeft(AudioReader(clip, 50, true), 2 * frames);
        ASSERT_EQ(rounds.size(), std::size_t(2 * frames));
        int differing = 0;
        for (std::size_t i = 0; i < rounds.size(); ++i) differing += rounds[i] != once[(i + 400'000) % frames];
        EXPECT_EQ(differing, 0);
    }
}

TEST(AudioClip, NamesWhatItCantDecode) {
    // 36 million samples on 8 channels are 4.5 million frames, or 562.5 seconds. Decoded to 16
    // bits they take 72 MB, although the file stays below 200'000 bytes, so its size says little
    // about what is in it.
    const std::string silence = Encode(SF_FORMAT_FLAC | SF_FORMAT_PCM_16, 8, std::vector<std::int16_t>(36'000'000));
    EXPECT_LT(silence.size(), 200'000u);
    const std::pair<std::string, std::string> cases[] = {
        {"noise.mp3", std::string(100, '\7')}, {"empty.mp3", ""}, {"endless.flac", silence}};
    for (const auto& [name, file] : cases)
        EXPECT_THAT([&] { AudioClip::FromMemory(file, name); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(name)));
}

}  // namespace
