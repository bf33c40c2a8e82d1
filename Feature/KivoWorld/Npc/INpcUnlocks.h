#pragma once
#include <string>
#include <vector>

// Which characters the learner can meet.
class INpcUnlocks {
public:
    virtual ~INpcUnlocks() = default;
    virtual std::vector<std::string> GetUnlockedNpcKeys() = 0;
};
