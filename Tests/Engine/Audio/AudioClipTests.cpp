#include "Audio/AudioClip.h"

#include <cstring>

#include <gtest/gtest.h>

namespace {

// A quarter of a second of stereo at 8 kHz, as a WAV file.
std::vector<std::byte> Wave() {
    constexpr std::uint32_t frames = 2000, rate = 8000, bytes = frames * 4;
    const struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        std::uint32_t size = 36 + bytes;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        std::uint32_t formatSize = 16;
        std::uint16_t pcm = 1, channels = 2;
        std::uint32_t sampleRate = rate, byteRate = rate * 4;
        std::uint16_t align = 4, bits = 16;
        char data[4] = {'d', 'a', 't', 'a'};
        std::uint32_t dataSize = bytes;
    } header;
    std::vector<std::byte> file(sizeof header + bytes);
    std::memcpy(file.data(), &header, sizeof header);
    return file;
}

TEST(AudioClip, DecodesFromMemory) {
    const auto clip = AudioClip::FromMemory(Wave(), "hello.wav");
    EXPECT_EQ(clip->Channels(), 2);
    EXPECT_EQ(clip->SampleRate(), 8000);
    EXPECT_DOUBLE_EQ(clip->Length(), 0.25);
}

TEST(AudioClip, NamesWhatItCantDecode) {
    const auto expectError = [](auto&& decode, std::string_view name) {
        try {
            decode();
            ADD_FAILURE() << name;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string_view(error.what()).find(name), std::string_view::npos) << error.what();
        }
    };
    const std::vector<std::byte> noise(100, std::byte(7));
    expectError([&] { AudioClip::FromMemory(noise, "noise.mp3"); }, "noise.mp3");
    expectError([&] { AudioClip::FromMemory({}, "empty.mp3"); }, "empty.mp3");
    expectError([] { AudioClip::FromFile("no/such.wav"); }, "no/such.wav");
}

}  // namespace
