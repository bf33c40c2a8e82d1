#include "Conversation/BabbleVoice.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <numbers>
#include <stdexcept>
#include <utility>

#include <sndfile.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

namespace {

constexpr int SampleRate = 24000;
constexpr double SyllableSeconds = 0.14, WordGap = 0.05, SentenceGap = 0.25;

struct Syllable {
    double Start = 0;  // seconds
    int Vowel = 0;
    double Melody = 1;  // times the character's pitch
};

// Where the mouth resonates for a, e, i, o and u.
constexpr std::array<std::array<double, 2>, 5> Resonances{{{800, 1250}, {480, 1900}, {300, 2250}, {480, 900}, {330, 780}}};

// The number of the vowel, or -1. Scripts without these vowels get one syllable a sign.
int VowelOf(UChar32 sign) {
    icu::UnicodeString parts;
    UErrorCode error = U_ZERO_ERROR;
    const auto* forms = icu::Normalizer2::getNFDInstance(error);
    if (U_SUCCESS(error) && forms->getRawDecomposition(sign, parts)) sign = parts.char32At(0);
    if (sign >= 0x250) return u_isalpha(sign) ? int(sign % 5) : -1;
    const auto* vowel = std::strchr("aeiou", int(u_tolower(sign)));
    return vowel && *vowel ? int(vowel - "aeiou") : -1;
}

double Loudness(double frequency, int vowel) {
    double sum = 0.02;
    for (const double resonance : Resonances[std::size_t(vowel)]) sum += 1 / (1 + std::pow((frequency - resonance) / 130, 2));
    return sum / std::sqrt(frequency / 100);
}

void Sing(const Syllable& syllable, double pitch, std::vector<float>& sound) {
    const auto first = std::size_t(syllable.Start * SampleRate), count = std::size_t(SyllableSeconds * SampleRate);
    for (int harmonic = 1; harmonic * pitch * syllable.Melody < 3500; ++harmonic) {
        const double frequency = harmonic * pitch * syllable.Melody;
        const double loudness = Loudness(frequency, syllable.Vowel);
        for (std::size_t i = 0; i < count && first + i < sound.size(); ++i) {
            const double part = double(i) / double(count);
            const double swell = std::min(1.0, part * 6) * std::min(1.0, (1 - part) * 3);
            const double glide = double(i) - 0.03 * part * double(i);  // each syllable falls a little
            sound[first + i] += float(loudness * swell * std::sin(2 * std::numbers::pi * frequency * glide / SampleRate));
        }
    }
}

std::string ToMp3(const std::vector<float>& sound) {
    std::string bytes;
    SF_VIRTUAL_IO memory{};
    struct File {
        std::string& Bytes;
        sf_count_t Place = 0;
    } file{bytes};
    memory.get_filelen = [](void* user) { return sf_count_t(static_cast<File*>(user)->Bytes.size()); };
    memory.seek = [](sf_count_t offset, int from, void* user) {
        auto& at = *static_cast<File*>(user);
        return at.Place = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? at.Place : sf_count_t(at.Bytes.size()));
    };
    memory.tell = [](void* user) { return static_cast<File*>(user)->Place; };
    memory.read = [](void*, sf_count_t, void*) { return sf_count_t(0); };
    memory.write = [](const void* data, sf_count_t count, void* user) {
        auto& at = *static_cast<File*>(user);
        at.Bytes.resize(std::max(at.Bytes.size(), std::size_t(at.Place + count)));
        std::memcpy(at.Bytes.data() + at.Place, data, std::size_t(count));
        at.Place += count;
        return count;
    };
    SF_INFO info{};
    info.samplerate = SampleRate;
    info.channels = 1;
    info.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    SNDFILE* out = sf_open_virtual(&memory, SFM_WRITE, &info, &file);
    if (!out) throw std::runtime_error(std::string("can't write speech: ") + sf_strerror(nullptr));
    double smallness = 0.5;
    sf_command(out, SFC_SET_COMPRESSION_LEVEL, &smallness, sizeof smallness);
    sf_write_float(out, sound.data(), sf_count_t(sound.size()));
    sf_close(out);
    return bytes;
}

}  // namespace

BabbleVoice::BabbleVoice(std::string_view character) : _pitch(120 + 15 * double(std::hash<std::string_view>()(character) % 10)) {}

Speech BabbleVoice::Say(std::string_view text) const {
    const auto signs = icu::UnicodeString::fromUTF8({text.data(), int(text.size())});
    Speech speech;
    std::vector<Syllable> syllables;
    double time = 0.05;
    const auto endWord = [&](int end) {
        auto& word = speech.Words.back();
        word.EndIndex = end;
        signs.tempSubStringBetween(word.StartIndex, end).toUTF8String(word.Token);
        if (syllables.empty() || syllables.back().Start * 1000 < double(word.OffsetMs)) {  // a word without a vowel
            syllables.push_back({time, 1});
            time += SyllableSeconds;
        }
        time += WordGap;
    };

    bool isInWord = false, wasVowel = false;
    for (int i = 0; i < signs.length(); i = signs.moveIndex32(i, 1)) {
        const UChar32 sign = signs.char32At(i);
        if (!u_isalnum(sign) && !(isInWord && sign == '\'')) {
            if (std::exchange(isInWord, false)) endWord(i);
            if (u_hasBinaryProperty(sign, UCHAR_S_TERM)) time += SentenceGap;
            continue;
        }
        if (!std::exchange(isInWord, true)) {
            speech.Words.push_back({{}, i, i, std::int64_t(time * 1000)});
            wasVowel = false;
        }
        const int vowel = VowelOf(sign);
        if (vowel >= 0 && (!wasVowel || sign >= 0x250)) {
            const double melody = 1.08 - 0.01 * double(syllables.size() % 12) + 0.05 * double(sign % 3);
            syllables.push_back({time, vowel, melody});
            time += SyllableSeconds;
        }
        wasVowel = vowel >= 0;
    }
    if (isInWord) endWord(signs.length());
    if (signs.endsWith("?") && !syllables.empty()) syllables.back().Melody *= 1.25;

    std::vector<float> sound(std::size_t((time + 0.1) * SampleRate));
    for (const auto& syllable : syllables) Sing(syllable, _pitch, sound);
    float peak = 0.01f;
    for (const float sample : sound) peak = std::max(peak, std::abs(sample));
    for (float& sample : sound) sample *= 0.7f / peak;
    speech.Mp3 = ToMp3(sound);
    return speech;
}
