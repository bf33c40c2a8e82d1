#include "Voices/Speech.h"

#include "Voices/Mp3.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <utility>

#include <espeak-ng/speak_lib.h>
#include <unicode/brkiter.h>
#include <unicode/unistr.h>

namespace {

struct Recording {
    struct WordStart {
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
    static Synthesizer& Shared() {
        static Synthesizer synthesizer;
        return synthesizer;
    }

    Recording Record(const std::string& text, const std::string& language, const VoiceSettings& voice) {
        const std::lock_guard lock(_mutex);
        const std::string name = voice.Variant.empty() ? language : language + "+" + voice.Variant;
        if (espeak_SetVoiceByName(name.c_str()) != EE_OK) throw std::runtime_error("espeak-ng has no voice " + name);
        espeak_SetParameter(espeakPITCH, voice.Pitch, 0);
        espeak_SetParameter(espeakRATE, voice.WordsPerMinute, 0);

        Recording recording{_sampleRate, {}, {}};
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
        if (samples) recording.Samples.insert(recording.Samples.end(), samples, samples + count);
        for (; events->type != espeakEVENT_LIST_TERMINATED; ++events)
            if (events->type == espeakEVENT_WORD)
                recording.WordStarts.push_back({events->text_position - 1, events->audio_position});
        return 0;
    }

    std::mutex _mutex;
    const int _sampleRate;
};

// The synthesizer may read one word as several, as with numbers, or several as one. Those then begin together.
std::vector<Speech::Word> TimeWords(const std::string& text, const std::vector<Recording::WordStart>& starts) {
    const auto units = icu::UnicodeString::fromUTF8(text);
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> breaks(icu::BreakIterator::createWordInstance(icu::Locale::getRoot(), status));
    breaks->setText(units);

    std::vector<Speech::Word> words;
    auto next = starts.begin();
    std::int64_t offsetMs = 0;
    for (int begin = breaks->first(), end = breaks->next(); end != icu::BreakIterator::DONE;
         begin = std::exchange(end, breaks->next())) {
        if (breaks->getRuleStatus() == UBRK_WORD_NONE) continue;
        const auto isLater = [last = units.countChar32(0, end)](const auto& start) { return start.CodePoint >= last; };
        if (next != starts.end() && !isLater(*next)) offsetMs = next->OffsetMs;
        next = std::find_if(next, starts.end(), isLater);
        units.tempSubStringBetween(begin, end).toUTF8String(words.emplace_back("", begin, end, offsetMs).Token);
    }
    return words;
}

}  // namespace

Speech Synthesize(const std::string& text, const std::string& language, const VoiceSettings& voice) {
    const Recording recording = Synthesizer::Shared().Record(text, language, voice);
    return {EncodeMp3(recording.Samples, recording.SampleRate), TimeWords(text, recording.WordStarts)};
}
