#pragma once
#include <cstdint>
#include <string>

struct KivoCourse {
    std::string Id;
    std::string Title;
    std::string LearningLanguage;
    std::string FromLanguage;
    std::int64_t Xp = 0;
    int Crowns = 0;
};
