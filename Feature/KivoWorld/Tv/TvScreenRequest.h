#pragma once
#include "Foundation/RequestQueue.h"
#include "Tasks/Living.h"

#include <string>

class TvScreenStage;

// The learner wants to watch a TV.
struct TvScreenRequest {
    std::string TvKey;
    Ref<TvScreenStage> Stage;
};

using ITvScreenRequestQueue = IRequestQueue<TvScreenRequest>;
using TvScreenRequestQueue = RequestQueue<TvScreenRequest>;
