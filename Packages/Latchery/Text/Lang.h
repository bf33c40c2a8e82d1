#pragma once
#include "Latchery/Text/TimeSpanBinding.h"

// Numbers and spans of time as text. The buffers are shared within a thread: the next call overwrites what the last returned.
struct Lang {
    static bool IsReady() { return true; }
    static bool HasTran(std::string_view id) { return Translator().HasTran(id); }
    static const LangTranslator& Translator() {
        static constexpr LangTranslator translator;
        return translator;
    }
    static LangParamTranslator& ParamTranslator() {
        thread_local LangParamTranslator translator;
        return translator;
    }
    static CharArray& CleanCharArray() {
        thread_local CharArray shared(1024);
        return shared.Clear();
    }

    // Whole numbers have no group separators; floats have.
    static CharArray& Number(std::integral auto number, int padWithZeros = 0) {
        return CleanCharArray().WriteRaw(number, padWithZeros);
    }
    static CharArray& Number(float number, int maxDecimalPlaces, int minDecimalPlaces) {
        return CleanCharArray().Write(number, maxDecimalPlaces, minDecimalPlaces);
    }
    static CharArray& Timespan(TimeSpan span, TimeFormat tf) {
        return TimeSpanBinding::WriteTo(CharArray::CleanShared(), span, &ParamTranslator(), tf);
    }
};
