#include "Server/Learners.h"

void Learners::Add(std::int64_t userId, std::string token) {
    const std::lock_guard lock(_mutex);
    std::erase_if(_userIds, [&](const auto& one) { return one.second == userId; });
    _userIds[std::move(token)] = userId;
}

std::int64_t Learners::Find(const WebHeaders& headers) const {
    constexpr std::string_view bearer = "Bearer ";
    const auto value = headers["Authorization"];
    if (!value.starts_with(bearer)) return 0;
    const std::lock_guard lock(_mutex);
    const auto found = _userIds.find(std::string(value.substr(bearer.size())));
    return found == _userIds.end() ? 0 : found->second;
}
