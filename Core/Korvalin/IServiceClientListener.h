#pragma once

// Somebody who registered with the backend client.
class IServiceClientListener {
public:
    virtual ~IServiceClientListener() = default;
};

// Hears that the backend no longer knows the learner.
class IServiceClientLoginListener : public IServiceClientListener {
public:
    virtual void HandleUnexpectedLogout() = 0;
};
