#include "Korvalin/KorvalinServiceClient.h"

#include "Identity/IServiceMetadataProvider.h"
#include "Identity/IUserCredentialsStore.h"
#include "Korvalin/ParameterEncoder.h"
#include "ServiceMap/IServiceMappingProvider.h"
#include "Web/WebClient.h"

namespace {

// The app treats every status from 400 up as an error, but being logged out or refused is no news for the log.
void LogFailure(const WebResponse& response, const std::string& endpoint) {
    if (response.Outcome == WebOutcome::Success) return;
    if (response.Outcome == WebOutcome::HttpError && (response.Status == 401 || response.Status == 403)) return;
    Log::Engine().Exception(std::runtime_error(response.Error + " from " + endpoint));
}

}  // namespace

Task<KorvalinServiceClient::Answer> KorvalinServiceClient::Send(std::shared_ptr<IServiceRoute<>> route) {
    if (!route) throw std::logic_error("The request has no route");
    const auto details = route->Details();
    std::string url = route->BaseUrl();
    url.erase(url.find_last_not_of('/') + 1);
    auto request =
        ParameterEncoder::ApplyEncoding(url + details.ApiEndpoint, details.Method, details.Encoding, details.Parameters);

    auto& headers = request.Headers;
    headers.Set("Accept-Encoding", _metadataProvider.GetDefaultEncoding());
    headers.Set("Accept-Language", _metadataProvider.GetAcceptLanguage());
    headers.Set("User-Agent", _metadataProvider.GetUserAgent());
    _mappingProvider.Apply(headers);
    const std::string jwt = _userCredentialsStore.JsonWebToken();
    const auto userId = _userCredentialsStore.UserId();
    if (!jwt.empty()) headers.Set("Authorization", "Bearer " + jwt);
    for (const auto& [name, value] : route->ExtraHeaders()) headers.Set(name, value);
    request.TimeoutSeconds = int(route->TimeoutSeconds().value_or(0));  // whole seconds; below one there is no limit

    const auto response = co_await _web.Send(std::move(request));
    LogFailure(response, details.ApiEndpoint);
    // Only our own server speaks about tokens, and an answer to one learner must not change the token of the next.
    const bool isOurs = !response.HasLeftServer;
    const bool isAboutPresentToken = isOurs && _userCredentialsStore.JsonWebToken() == jwt;
    const auto newJwt = response.Headers["jwt"];
    if (isOurs && !newJwt.empty() && _userCredentialsStore.UserId() == userId) _userCredentialsStore.SaveJwt(std::string(newJwt));

    const bool hasAnswer = response.Outcome == WebOutcome::Success || response.Outcome == WebOutcome::HttpError;
    co_return Answer{hasAnswer ? std::nullopt : std::optional(response.Error), response.Status, response.Body,
                     isAboutPresentToken};
}

void KorvalinServiceClient::LogOut() {
    if (_userCredentialsStore.HasCredentials()) _listeners.Login().HandleUnexpectedLogout();
}
