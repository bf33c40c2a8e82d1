/*
 * Loads the player state, keeps it as the current copy and publishes it to the streams. Refresh
 * starts LoadAsync unless a load is under way, and OnRequestCompleted then commits the snapshot
 * and sets the status. Between loads, patches and collected gems go through Change onto the same
 * copy. The gem count in that copy includes gems from unanswered actions, which are therefore
 * added to each total that comes from a load or a patch.
 */
#include "PlayerState/PlayerStateService.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Identity/IUserCredentialsStore.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Korvalin/KorvalinResponseParser.h"
#include "Maths/Numbers.h"
#include "Network/IKivoWorldNetwork.h"
#include "Network/WorldActionQueue.h"
#include "Records/Record.h"

#include <fmt/format.h>

namespace {

constexpr const char* MissingCredentials =
    "KivoWorld player-state credentials are not configured. Configure both a JWT and user ID.";

}  // namespace

void PlayerStateService::Initialize() {
    _actions.EarlierConfirmed.Subscribe(*this, [this](const WorldAction&) { RefreshAfterChange(); });
    if (!_credentials.HasCredentials())
        SetError(MissingCredentials);
    else if (!_current || !_lastSuccess)
        Refresh();
}

void PlayerStateService::Dispose() {
    // Emptied first, so that OnRequestCompleted returns early if the load ends later and nothing
    // is published to the disposed streams.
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
        // The caller still gets a request, one that has already failed. It isn't kept in
        // _inFlight, so the next call looks at the credentials again.
        const auto refused = ServiceRequest<std::monostate, PlayerStateSnapshot>::Create(*this);
        refused->Complete(
            ServiceRequestResult<PlayerStateSnapshot>::Failure(NetworkClientError::PermissionErrorLoggedOut, MissingCredentials));
        SetError(MissingCredentials);
        return refused;
    }
    SetStatus({PlayerStatePhase::Loading, ""});
    const auto request = ServiceRequest<std::monostate, PlayerStateSnapshot>::FromTaskora(*this, [this] { return LoadAsync(); });
    // Has to be set before OnComplete is attached: the handler takes the request from _inFlight
    // and would return without committing if it were empty.
    _inFlight = request;
    request->OnComplete(*this, [this](IServiceRequest<PlayerStateSnapshot>&) { OnRequestCompleted(); });
    return request;
}

void PlayerStateService::RefreshAfterChange() {
    _isOutdated = true;
    // During a load the flag is enough, as LoadAsync reads it after its request and then asks
    // again.
    if (!_inFlight) Refresh();
}

// What the learner has done in an earlier visit has to be in the state.
Task<PlayerStateService::Request> PlayerStateService::LoadAsync() {
    co_await _actions.SendEarlierAsync();
    while (true) {
        // Cleared before each request, so that a change reported while it runs is noticed
        // afterwards. One change during the first request leads to a second, whose answer is
        // returned if nothing else happens meanwhile. A failed request ends the loop even when
        // outdated.
        _isOutdated = false;
        const auto route = std::make_shared<PlayerStateRoute>(_credentials.UserId());
        auto request = co_await _network.Execute<PlayerStateSnapshot>(_client, route, *this);
        if (!_isOutdated || !request->Result().IsSuccess) co_return request;
    }
}

void PlayerStateService::OnRequestCompleted() {
    // Taken out before anything is published, so that a subscriber calling Refresh from here
    // starts a new load instead of getting this finished one.
    const auto request = std::exchange(_inFlight, nullptr);
    if (!request) return;  // disposed meanwhile
    const auto& result = request->Result();
    if (!result.IsSuccess) {
        const auto message = result.RawErrorMessage.value_or("");
        return SetError(IsBlank(message) ? "The KivoWorld player-state request failed" : message);
    }
    Commit(result.Value());
    // Set even if the learner turns out not to be eligible: EnsureLoaded then returns this
    // request, although the status is Error. The status follows the commit, so whoever hears of
    // Loaded finds the new state in Current.
    _lastSuccess = request;
    std::string ineligible;
    if (_current->TryValidateKivoWorldEligibility(ineligible))
        SetStatus({PlayerStatePhase::Loaded, ""});
    else
        SetError(ineligible);
}

void PlayerStateService::Commit(PlayerStateSnapshot snapshot) {
    // The sections can be dereferenced because ParseResponse refuses a snapshot without them. With
    // 100 gems loaded and 5 in an unanswered action, the copy holds 105.
    snapshot.LearnerState->Gems += UnconfirmedGems();
    // Replaced before publishing, so that subscribers who read Current see the new state. Parts
    // are published if they differ, the whole snapshot in any case and last.
    const auto previous = std::exchange(_current, snapshot);
    if (!previous || previous->Profile != snapshot.Profile) _onProfileChanged.Publish(*snapshot.Profile);
    if (!previous || previous->LearnerState != snapshot.LearnerState) _onLearnerStateChanged.Publish(*snapshot.LearnerState);
    if (!previous || previous->LanguageCourseProgression != snapshot.LanguageCourseProgression)
        _onCourseProgressionChanged.Publish(*snapshot.LanguageCourseProgression);
    _onStateChanged.Publish(snapshot);
}

void PlayerStateService::ApplyLearnerStatePatch(const LearnerStatePatch& patch) {
    auto changes = patch;
    // The patch carries a total without the unanswered gems, so 100 with 5 unanswered becomes 105.
    // AddGems needs no such step, as it starts from the current count.
    if (changes.Gems) *changes.Gems += UnconfirmedGems();
    Change(changes);
}

void PlayerStateService::AddGems(std::int64_t count) {
    // Before the first load there is nothing to add to, and Commit counts the unanswered gems
    // itself. Adding as double keeps the sum from overflowing an int before ToWhole converts it.
    if (_current) Change({.Gems = ToWhole(double(_current->LearnerState->Gems) + double(count))});
}

// Collected, but not in the backend's totals yet.
int PlayerStateService::UnconfirmedGems() const {
    std::int64_t gems = 0;
    for (const auto& action : _actions.Unanswered())
        if (action.Type == "gems_acquired") gems += action.Payload["gemsActionPayload"]["obtainedGems"].Integer();
    return ToWhole(double(gems));
}

void PlayerStateService::Change(const LearnerStatePatch& patch) {
    // A patch that repeats the present values publishes nothing. Otherwise the streams get copies,
    // so a further change to _current doesn't alter the value being handed out.
    if (!_current || !_current->LearnerState->ApplyPatchIfChanged(patch)) return;
    _onLearnerStateChanged.Publish(LearnerState(*_current->LearnerState));
    _onStateChanged.Publish(PlayerStateSnapshot(*_current));
}

void PlayerStateService::SetStatus(PlayerStateStatus status) {
    _status = std::move(status);
    _onStatusChanged.Publish(PlayerStateStatus(_status));
    _actions.Advance();  // some wait for a loaded state
}

void PlayerStateService::SetError(const std::string& message) {
    PlayerStateStatus status{PlayerStatePhase::Error, message};
    // Drops an immediate repeat of the same error. A load in between has set Loading, so a second
    // failure with the same message is published and logged again.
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
        // 401 and 403 keep the status text and add a hint; for other errors a body that isn't
        // blank replaces the message.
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
