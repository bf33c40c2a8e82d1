#pragma once
#include "UI/Dialogue/HintTextLayout.h"

// When a word of a caption is said. Its place in the text counts bytes.
struct CaptionTiming {
    int Start = 0, End = 0;
    float Seconds = 0;  // from the start of the voice
};

// What a caption shows of a text: no markup, and all in one paragraph. The timings follow their words.
struct CaptionLine {
    std::string Text;
    std::vector<CaptionTiming> Timings;
};
CaptionLine ToCaptionLine(const std::string& text, std::vector<CaptionTiming> timings);

// Cuts a caption into the pieces that are revealed one by one: words and blanks, and one more blank at the end. Where a language
// has no blanks, the timings tell where its words begin.
std::vector<HintSpannedText> BuildCaptionText(const std::string& text, const std::vector<CaptionTiming>& timings);
