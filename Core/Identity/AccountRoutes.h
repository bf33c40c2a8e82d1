#pragma once
#include "Identity/KivoUser.h"
#include "Korvalin/AbstractKorvalinRoute.h"

#include <cstdint>

// Signs in with a name and a password.
class LoginRoute final : public AbstractKorvalinRoute<KivoUser> {
public:
    LoginRoute(std::string identifier, std::string password, std::string distinctId)
        : _identifier(std::move(identifier)), _password(std::move(password)), _distinctId(std::move(distinctId)) {}

    ApiRouteDetails Details() const override;
    OrderedMap<std::string, std::string> ExtraHeaders() const override;

private:
    const std::string _identifier, _password, _distinctId;
};

// Fetches the record of a learner.
class UserRoute final : public AbstractKorvalinRoute<KivoUser> {
public:
    explicit UserRoute(std::string userId) : _userId(std::move(userId)) {}
    ApiRouteDetails Details() const override;

private:
    const std::string _userId;
};
