#pragma once
#include <string>

// The learner has tapped the marker that was shown under this id.
struct PoiTappedSignal {
    std::string Id;
};
