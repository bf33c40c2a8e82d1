#pragma once
#include "Identity/IEmbeddedIdentityService.h"
#include "Korvalin/AbstractKorvalinService.h"
#include "Messaging/BufferedStream.h"

class IdentityMetadataProvider;
class Preferences;

// Keeps the identity that the host hands over where the rest of the module reads it, and forgets it when the backend does.
class KorvalinIdentityService : public AbstractKorvalinService,
                                public IEmbeddedIdentityService,
                                public IServiceClientLoginListener {
public:
    KorvalinIdentityService(KorvalinServiceClient& client, IUserCredentialsStore& identityCredentialsStore,
                            IdentityMetadataProvider& identityMetadataProvider, Preferences* preferences = nullptr);
    void Initialize() override;
    void Dispose() override;

    void SetIdentity(const KivoIdentity& identity) override;
    const KivoUser& User() const override { return _user; }
    ISubscriber<KivoUser>& OnIdentityChanged() override { return _identityChanged; }
    ISubscriber<KivoUser>& OnUserUpdated() override { return _userUpdated; }

    std::shared_ptr<IServiceRequest<KivoUser>> Login(const std::string& identifier, const std::string& password) override;
    void LoginJwt(std::int64_t identifier, const std::string& jwt) override;
    void CommitAuthenticatedUser(const KivoUser& user);
    void HandleUnexpectedLogout() override { Logout(); }

protected:
    virtual std::shared_ptr<IServiceRequest<KivoUser>> ExecuteUserRefresh(const std::string& userId);

private:
    void CommitUser(const KivoUser& user);
    void Logout();
    void RefreshUser();
    std::string DeviceId() const;

    IUserCredentialsStore& _identityCredentialsStore;
    IdentityMetadataProvider& _identityMetadataProvider;
    Preferences* _preferences;
    KivoUser _user;
    BufferedStream<KivoUser> _identityChanged{KivoUser()}, _userUpdated{KivoUser()};
};
