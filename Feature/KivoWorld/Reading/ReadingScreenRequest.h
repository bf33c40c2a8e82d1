/*
 * Carries the key of the reading to show through a typed request queue.
 */
#pragma once
#include "Foundation/RequestQueue.h"

#include <string>

struct ReadingScreenRequest {
    std::string ReadingKey;
};

using IReadingScreenRequestQueue = IRequestQueue<ReadingScreenRequest>;
using ReadingScreenRequestQueue = RequestQueue<ReadingScreenRequest>;
