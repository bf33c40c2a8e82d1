/*
 * Pairs the content of one document, already laid out with its hints, with the screen that shows
 * it and can be awaited until it closes.
 */
#pragma once
#include "Reading/DocumentReader.h"
#include "Tasks/Task.h"

struct ReadingDocument {
    std::string ReadingType;  // chooses the paper
    std::vector<HintSpannedText> Title{};
    std::vector<DocumentBodyLine> BodyLines{};
    std::vector<HintSpannedText> Signature{};
};

class IReadingScreenView {
public:
    virtual ~IReadingScreenView() = default;
    virtual void Show(const ReadingDocument& document) = 0;
    virtual void Hide() = 0;
    virtual Task<> WaitForCloseAsync(CancelToken token) = 0;
};
