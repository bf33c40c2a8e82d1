#pragma once
#include <cstdint>
#include <string>

class IKorvalinIdentityService;

struct KorvalinIdentityServiceExtensions {
    // What world actions send as the learner's timezone: "UTC" when it isn't known.
    static std::string GetActionTimezone(const IKorvalinIdentityService& identityService, std::int64_t userId);
};
