#pragma once
#include "Identity/KivoUser.h"

// The signed-in learner as the host hands them over with the start of an activity.
struct KivoIdentity {
    std::int64_t Id = 0;
    std::string Token;
    std::optional<std::string> UserAgent;
    std::optional<KivoUser> User;
};
