#pragma once
#include "Latchery/Text/DateTime.h"
#include "Latchery/Text/LangTranslator.h"

enum class TimeFormat {
    Friendly,   // the two largest units: "1d 5h"
    StopWatch,  // "1:02:03.004"
};

// Writes a span of time, also as the value of a placeholder.
struct TimeSpanBinding final : CharReplacer::IBinding {
    TimeSpan Span{0};
    TimeFormat Format = TimeFormat::Friendly;
    LangParamTranslator* Translator = nullptr;  // the friendly format needs one

    void Reset() override;  // keeps the translator
    void WriteTo(CharArray& target) const override { WriteTo(target, Format); }
    CharArray& WriteTo(CharArray& target, TimeFormat tf) const { return WriteTo(target, Span, Translator, tf); }
    static CharArray& WriteTo(CharArray& target, TimeSpan span, LangParamTranslator* translator, TimeFormat tf);
};
