#pragma once
#include <cstdint>
#include <string>

// Who is signed in, and the token that proves it to the backend.
class IUserCredentialsStore {
public:
    virtual ~IUserCredentialsStore() = default;
    virtual bool HasCredentials() const = 0;
    virtual const std::string& Username() const = 0;
    virtual std::int64_t UserId() const = 0;
    virtual void SaveUser(std::int64_t userId, const std::string& username) = 0;
    virtual const std::string& JsonWebToken() const = 0;  // empty when there is none
    virtual void SaveJwt(const std::string& newJwt) = 0;
    virtual void Clear() = 0;
};
