#pragma once
#include "Content/NarrelPayload.h"

struct AnnotatedCaption;

// Turns the hints of a caption, which name places in its text, into those of a dialogue line, which count occurrences. A hint
// that doesn't cover exactly its token is dropped. Nothing for a caption that isn't annotated.
std::optional<HintPayload> ConvertCaptionHints(const AnnotatedCaption& caption);
