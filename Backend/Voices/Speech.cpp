/*
 * Turns a text into MP3 and the times of its words. The text is first respelled as a Reading, then
 * espeak-ng speaks it and hands samples and word events to a callback, which gathers them in a
 * Recording. TimeWords leads the events back to the words of the original through the same
 * Reading.
 */
#include "Voices/Speech.h"

#include "Voices/Mp3.h"
#include "Voices/Reading.h"

#include <algorithm>
#include <mutex>
#include <stdexcept>

#include <espeak-ng/speak_lib.h>

namespace {

// What one call of Record gathers. The library carries its address along as the user data of the
// events.
struct Recording {
    struct WordStart {
        // Counts from 0 in the text that was spoken, which may be a respelled one.
        int CodePoint;
        std::int64_t OffsetMs;
    };
    int SampleRate = 0;
    std::vector<std::int16_t> Samples;
    std::vector<WordStart> WordStarts;
};

// The library keeps its state in globals, so the process has one synthesizer, which speaks one text at a time.
class Synthesizer {
public:
    // Made at the first use, which the language guards against several threads. If the constructor
    // throws, the next call tries again.
    static Synthesizer& Shared() {
        static Synthesizer synthesizer;
        return synthesizer;
    }

    Recording Record(const std::string& text, const std::string& language, const VoiceSettings& voice) {
        // Held from the choice of the voice to the last sample, since voice and parameters are
        // global and another thread could change them in between.
        const std::lock_guard lock(_mutex);
        // Language "en" with variant "m3" gives "en+m3".
        const std::string name = voice.Variant.empty() ? language : language + "+" + voice.Variant;
        if (espeak_SetVoiceByName(name.c_str()) != EE_OK) throw std::runtime_error("espeak-ng has no voice " + name);
        espeak_SetParameter(espeakPITCH, voice.Pitch, 0);
        espeak_SetParameter(espeakRATE, voice.WordsPerMinute, 0);
        espeak_SetParameter(espeakVOLUME, voice.Volume, 0);

        Recording recording{_sampleRate, {}, {}};
        // The size counts the closing zero. In synchronous mode the call returns after the last
        // callback, so the address of a local Recording is good for long enough.
        if (espeak_Synth(text.c_str(), text.size() + 1, 0, POS_CHARACTER, 0, espeakCHARS_UTF8, nullptr, &recording) != EE_OK)
            throw std::runtime_error("espeak-ng can't say \"" + text + "\"");
        recording.Samples.resize(recording.Samples.size() + std::size_t(_sampleRate / 10));  // so that the end isn't clipped
        return recording;
    }

private:
    Synthesizer() : _sampleRate(espeak_Initialize(AUDIO_OUTPUT_SYNCHRONOUS, 0, nullptr, espeakINITIALIZE_DONT_EXIT)) {
        if (_sampleRate <= 0) throw std::runtime_error("espeak-ng can't start");
        espeak_SetSynthCallback(Receive);
    }

    static int Receive(short* samples, int count, espeak_EVENT* events) {
        auto& recording = *static_cast<Recording*>(events->user_data);
        // The library passes null instead of samples when it has finished.
        if (samples) recording.Samples.insert(recording.Samples.end(), samples, samples + count);
        for (; events->type != espeakEVENT_LIST_TERMINATED; ++events)
            if (events->type == espeakEVENT_WORD)
                recording.WordStarts.push_back({events->text_position - 1, events->audio_position});
        // Zero lets the synthesis go on; 1 would stop it.
        return 0;
    }

    std::mutex _mutex;
    const int _sampleRate;
};

// The synthesizer may read one word as several, as with numbers, or several as one. Those then begin together.
std::vector<Speech::Word> TimeWords(const Reading& reading, const std::vector<Recording::WordStart>& starts) {
    std::vector<Speech::Word> words;
    auto next = starts.begin();
    std::int64_t offsetMs = 0;
    for (const auto& part : reading.Parts) {
        if (!part.IsWord) continue;
        const auto isLater = [&](const auto& start) { return reading.PlaceOf(start.CodePoint) >= part.CodePointAfter; };
        // A word without a start of its own keeps the offset of the word before it. If "of the" is
        // spoken as one word with a start at "of", "the" gets that offset too.
        if (next != starts.end() && !isLater(*next)) offsetMs = next->OffsetMs;
        // Skips further starts within this word: for "21" spoken as two words at 300 and 500 ms,
        // 300 counts and 500 is passed over.
        next = std::find_if(next, starts.end(), isLater);
        words.emplace_back(part.Text, part.Begin, part.End, offsetMs);
    }
    return words;
}

}  // namespace

Speech Synthesize(const std::string& text, const std::string& language, const VoiceSettings& voice,
                  const Respellings& respellings) {
    const Reading reading(text, respellings);
    const Recording recording = Synthesizer::Shared().Record(reading.Text, language, voice);
    // Encoding comes after Record has released its lock, so another thread can speak meanwhile.
    return {EncodeMp3(recording.Samples, recording.SampleRate), TimeWords(reading, recording.WordStarts)};
}
