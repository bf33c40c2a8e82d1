#pragma once
#include "UI/Dialogue/HintTextLayout.h"

// When a word of a caption is said. Its place in the text counts bytes.
struct CaptionTiming {
    int Start = 0, End = 0;
    float Seconds = 0;  // from the start of the voice
};

// Cuts a caption into the pieces that are revealed one by one: words and blanks, and one more blank at the end. Where a language
// has no blanks, the timings tell where its words begin.
std::vector<HintSpannedText> BuildCaptionText(const std::string& text, const std::vector<CaptionTiming>& timings);
