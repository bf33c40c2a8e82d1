#pragma once
#include "Server/BackendCall.h"

#include <map>
#include <mutex>

// Who may call, and with which token.
class Learners {
public:
    void Add(std::int64_t userId, std::string token);
    // The learner whose token the "Authorization" header bears, or 0.
    std::int64_t Find(const WebHeaders& headers) const;

private:
    mutable std::mutex _mutex;
    std::map<std::string, std::int64_t> _userIds;  // by token
};
