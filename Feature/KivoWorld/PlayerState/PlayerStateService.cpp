#include "PlayerState/PlayerStateService.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Identity/IUserCredentialsStore.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Korvalin/KorvalinResponseParser.h"
#include "Network/IKivoWorldNetwork.h"
#include "Records/Record.h"

#include <fmt/format.h>

namespace {

constexpr const char* MissingCredentials =
    "KivoWorld player-state credentials are not configured. Configure both a JWT and user ID.";

}  // namespace

void PlayerStateService::Initialize() {
    if (!_credentials.HasCredentials())
        SetError(MissingCredentials);
    else if (!_current || !_lastSuccess)
        Refresh();
}

void PlayerStateService::Dispose() {
    _inFlight.reset();
    _onStatusChanged.Dispose();
    _onStateChanged.Dispose();
    _onProfileChanged.Dispose();
    _onLearnerStateChanged.Dispose();
    _onCourseProgressionChanged.Dispose();
}

PlayerStateService::Request PlayerStateService::EnsureLoaded() { return _current && _lastSuccess ? _lastSuccess : Refresh(); }

PlayerStateService::Request PlayerStateService::Refresh() {
    if (_inFlight) return _inFlight;
    if (!_credentials.HasCredentials()) {
        const auto refused = ServiceRequest<std::monostate, PlayerStateSnapshot>::Create(*this);
        refused->Complete(
            ServiceRequestResult<PlayerStateSnapshot>::Failure(NetworkClientError::PermissionErrorLoggedOut, MissingCredentials));
        SetError(MissingCredentials);
        return refused;
    }
    SetStatus({PlayerStatePhase::Loading, ""});
    const auto request =
        _network.Execute<PlayerStateSnapshot>(_client, std::make_shared<PlayerStateRoute>(_credentials.UserId()), *this);
    _inFlight = request;
    request->OnComplete(*this, [this](IServiceRequest<PlayerStateSnapshot>&) { OnRequestCompleted(); });
    return request;
}

void PlayerStateService::OnRequestCompleted() {
    const auto request = std::exchange(_inFlight, nullptr);
    if (!request) return;  // disposed meanwhile
    const auto& result = request->Result();
    if (!result.IsSuccess) {
        const auto message = result.RawErrorMessage.value_or("");
        return SetError(IsBlank(message) ? "The KivoWorld player-state request failed" : message);
    }
    Commit(result.Value());
    _lastSuccess = request;
    std::string ineligible;
    if (_current->TryValidateKivoWorldEligibility(ineligible))
        SetStatus({PlayerStatePhase::Loaded, ""});
    else
        SetError(ineligible);
}

void PlayerStateService::Commit(const PlayerStateSnapshot& snapshot) {
    const auto previous = std::exchange(_current, snapshot);
    if (!previous || previous->Profile != snapshot.Profile) _onProfileChanged.Publish(*snapshot.Profile);
    if (!previous || previous->LearnerState != snapshot.LearnerState) _onLearnerStateChanged.Publish(*snapshot.LearnerState);
    if (!previous || previous->LanguageCourseProgression != snapshot.LanguageCourseProgression)
        _onCourseProgressionChanged.Publish(*snapshot.LanguageCourseProgression);
    _onStateChanged.Publish(snapshot);
}

void PlayerStateService::ApplyLearnerStatePatch(const LearnerStatePatch& patch) {
    if (!_current || !_current->LearnerState->ApplyPatchIfChanged(patch)) return;
    _onLearnerStateChanged.Publish(LearnerState(*_current->LearnerState));
    _onStateChanged.Publish(PlayerStateSnapshot(*_current));
}

void PlayerStateService::SetStatus(PlayerStateStatus status) {
    _status = std::move(status);
    _onStatusChanged.Publish(PlayerStateStatus(_status));
}

void PlayerStateService::SetError(const std::string& message) {
    PlayerStateStatus status{PlayerStatePhase::Error, message};
    if (status == _status) return;
    SetStatus(std::move(status));
    KivoWorldLog.Warning(message);
}

std::string PlayerStateRoute::BaseUrl() const { return KorvalinApiConfig::BaseUrl; }

ApiRouteDetails PlayerStateRoute::Details() const {
    return {.ApiEndpoint = fmt::format("/v1/kivoworld/users/{}/state", _userId),
            .Method = HttpMethod::GET,
            .Encoding = ParameterEncoding::UrlEncodedInUrl,
            .Parameters = {{"hasQuestInstances", "true"}, {"hasWorldLevels", "true"}}};
}

ServiceRequestResult<PlayerStateSnapshot> PlayerStateRoute::ParseResponse(int statusCode, const std::string& json) {
    using Result = ServiceRequestResult<PlayerStateSnapshot>;
    if (const auto error = KorvalinResponseParser::ErrorOf(statusCode); error != NetworkClientError::None) {
        auto message = fmt::format("The KivoWorld player-state request returned HTTP {}", statusCode);
        if (statusCode == 401)
            message += ". Configure or refresh the JWT.";
        else if (statusCode == 403)
            message += ". Refresh the JWT and verify that it is authorized for the configured user ID.";
        else if (!IsBlank(json))
            message = json;
        return Result::Failure(error, message);
    }
    const auto refuse = [](const std::string& why) { return Result::Failure(NetworkClientError::ParseError, why); };
    try {
        const auto body = IsBlank(json) ? Json(Json::Object()) : Json::Parse(json);
        if (!body["quests"].IsObject()) return refuse("The KivoWorld player-state response omitted a required section");
        auto snapshot = FromJson<PlayerStateSnapshot>(body);
        std::string message;
        return snapshot.TryValidate(_userId, message) ? Result::Success(std::move(snapshot)) : refuse(message);
    } catch (const std::exception& error) {
        return refuse(std::string("The KivoWorld player-state response was malformed: ") + error.what());
    }
}
