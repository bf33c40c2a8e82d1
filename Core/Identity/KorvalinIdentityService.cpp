#include "Identity/KorvalinIdentityService.h"

#include "Identity/AccountRoutes.h"
#include "Identity/IUserCredentialsStore.h"
#include "Identity/IdentityMetadataProvider.h"
#include "Storage/Preferences.h"

#include <random>

#include <fmt/format.h>

KorvalinIdentityService::KorvalinIdentityService(KorvalinServiceClient& client, IUserCredentialsStore& identityCredentialsStore,
                                                 IdentityMetadataProvider& identityMetadataProvider, Preferences* preferences)
    : AbstractKorvalinService(client),
      _identityCredentialsStore(identityCredentialsStore),
      _identityMetadataProvider(identityMetadataProvider),
      _preferences(preferences) {}

void KorvalinIdentityService::Initialize() { _client.RegisterListener(Ref<KorvalinIdentityService>(*this)); }

void KorvalinIdentityService::Dispose() {
    _client.UnregisterListener(Ref<KorvalinIdentityService>(*this));
    _identityChanged.Dispose();
    _userUpdated.Dispose();
}

void KorvalinIdentityService::SetIdentity(const KivoIdentity& identity) {
    const bool hasName = identity.User && !identity.User->Username.empty();
    _identityCredentialsStore.SaveUser(identity.Id, hasName ? identity.User->Username : "User");
    _identityCredentialsStore.SaveJwt(identity.Token);
    _identityMetadataProvider.SetUserAgent(identity.UserAgent);
    if (identity.User) CommitUser(*identity.User);
}

void KorvalinIdentityService::CommitUser(const KivoUser& user) {
    _user = user;
    _identityCredentialsStore.SaveUser(user.Id, user.Username);
    _identityChanged.Publish(_user);
}

void KorvalinIdentityService::CommitAuthenticatedUser(const KivoUser& user) {
    CommitUser(user);
    RefreshUser();
}

void KorvalinIdentityService::Logout() {
    _identityCredentialsStore.Clear();
    _user = {};
    _identityChanged.Publish(_user);
}

std::shared_ptr<IServiceRequest<KivoUser>> KorvalinIdentityService::Login(const std::string& identifier,
                                                                          const std::string& password) {
    auto request = _client.Execute(std::make_shared<LoginRoute>(identifier, password, DeviceId()), *this);
    request->OnComplete(*this, [this](IServiceRequest<KivoUser>& login) {
        if (login.Result().IsSuccess) CommitAuthenticatedUser(login.Result().Value());
    });
    return request;
}

void KorvalinIdentityService::LoginJwt(std::int64_t identifier, const std::string& jwt) {
    _user = {};
    _user.Id = identifier;
    _user.Username = "SomeName";
    _identityCredentialsStore.SaveJwt(jwt);
    _identityCredentialsStore.SaveUser(identifier, _user.Username);
    _identityChanged.Publish(_user);
    RefreshUser();
}

void KorvalinIdentityService::RefreshUser() {
    if (_user.Id == 0) return;
    ExecuteUserRefresh(std::to_string(_user.Id))->OnComplete(*this, [this](IServiceRequest<KivoUser>& refresh) {
        const auto& result = refresh.Result();
        if (!result.IsSuccess || result.Value().Id != _user.Id) return;
        _user = result.Value();
        _userUpdated.Publish(_user);
    });
}

std::shared_ptr<IServiceRequest<KivoUser>> KorvalinIdentityService::ExecuteUserRefresh(const std::string& userId) {
    return _client.Execute(std::make_shared<UserRoute>(userId), *this);
}

// Made up once, and kept for as long as the app is installed.
std::string KorvalinIdentityService::DeviceId() const {
    constexpr std::string_view key = "Identity.DeviceId";
    if (_preferences && _preferences->Get(key).IsText()) return _preferences->Get(key).Text();
    std::random_device random;
    const auto id = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
    if (_preferences) _preferences->Set(key, id);
    return id;
}
