#include "Identity/IdentityCredentialsStore.h"

namespace {

std::string EmptyIfBlank(const std::string& text) {
    return text.find_first_not_of(" \t\r\n\f\v") == std::string::npos ? "" : text;
}

}  // namespace

bool IdentityCredentialsStore::HasCredentials() const { return !_jwt.empty() && _userId > 0; }

void IdentityCredentialsStore::SaveUser(std::int64_t userId, const std::string& username) {
    _userId = userId;
    _username = EmptyIfBlank(username);
}

void IdentityCredentialsStore::SaveJwt(const std::string& newJwt) { _jwt = EmptyIfBlank(newJwt); }

void IdentityCredentialsStore::Clear() { *this = {}; }
