#pragma once
#include <cstdint>
#include <string>

// The learner whom a development host signs in.
struct MockResponderIdentityProvider {
    std::int64_t UserId = 0;
    std::string UserToken;
};
