#pragma once
#include "Identity/IUserCredentialsStore.h"

// Keeps the credentials in memory only.
class IdentityCredentialsStore final : public IUserCredentialsStore {
public:
    bool HasCredentials() const override;
    const std::string& Username() const override { return _username; }
    std::int64_t UserId() const override { return _userId; }
    void SaveUser(std::int64_t userId, const std::string& username) override;
    const std::string& JsonWebToken() const override { return _jwt; }
    void SaveJwt(const std::string& newJwt) override;
    void Clear() override;

private:
    std::string _jwt, _username;  // never blank: then they are empty
    std::int64_t _userId = 0;
};
