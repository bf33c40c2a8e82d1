#pragma once
#include "Identity/KivoIdentity.h"
#include "Messaging/MessageChannel.h"
#include "Services/IServiceRequest.h"

// Who is signed in.
class IKorvalinIdentityService {
public:
    virtual ~IKorvalinIdentityService() = default;
    virtual const KivoUser& User() const = 0;  // an empty record when nobody is
    // Both hand a new subscriber the latest user first.
    virtual ISubscriber<KivoUser>& OnIdentityChanged() = 0;
    virtual ISubscriber<KivoUser>& OnUserUpdated() = 0;  // the same learner, with fresh values

    virtual std::shared_ptr<IServiceRequest<KivoUser>> Login(const std::string& identifier, const std::string& password) = 0;
    virtual void LoginJwt(std::int64_t identifier, const std::string& jwt) = 0;
};

// The same inside a host app, which signs in for us.
class IEmbeddedIdentityService : public IKorvalinIdentityService {
public:
    virtual void SetIdentity(const KivoIdentity& identity) = 0;
};
