/*
 * Decides for each backend call whether it is sent, sent twice or refused, and turns the first
 * serious failure of a launch into a single report to the host. Pass notes the launch id before it
 * waits, and what follows the wait compares it with the present one, so that a late answer can't
 * end a newer launch. A report closes the gate until BeginLaunch brings a different id.
 */
#include "Network/KivoWorldNetwork.h"

#include "Foundation/KivoWorldLog.h"
#include "Logging/WarnOnce.h"
#include "Loop/Clocks.h"

#include <cmath>

namespace {

constexpr const char* Online = "online";

bool IsValidStatus(const std::string& status) {
    if (status == Online || status == "offline" || status == "maintenance") return true;
    WarnOnce(KivoWorldLog, "The host's networkStatus is \"" + status + "\", where online, offline or maintenance is expected");
    return false;
}

// A launch with an unknown status begins as online, whereas UpdateAvailability ignores such a
// status and keeps the one it has.
std::string ValidStatus(const std::string& status) { return IsValidStatus(status) ? status : Online; }

}  // namespace

KivoWorldNetwork::KivoWorldNetwork(Named<"startupId", std::string> startupId, Named<"networkStatus", std::string> status,
                                   Named<"reportFailure", ReportFailure> reportFailure, const Clocks& clocks)
    : _reportFailure(std::move(reportFailure.Value)),
      _clocks(clocks),
      _startupId(std::move(startupId.Value)),
      _status(ValidStatus(status.Value)) {}

void KivoWorldNetwork::BeginLaunch(const std::string& startupId, const std::string& status) {
    if (_isDisposed || startupId.empty()) return;
    // A launch that has failed stays closed if its own id comes again; only a different id opens
    // the gate.
    if (startupId != _startupId) _hasFailed = false;
    _startupId = startupId;
    _status = ValidStatus(status);
}

void KivoWorldNetwork::UpdateAvailability(const std::string& startupId, const std::string& status) {
    if (!_isDisposed && !startupId.empty() && startupId == _startupId && IsValidStatus(status)) _status = status;
}

Task<NetworkCall::Request> KivoWorldNetwork::Pass(std::shared_ptr<NetworkCall> call) {
    const std::string startupId = _startupId;
    if (!IsOpen()) {
        // The first request that is refused for the status tells the host, with "offline" or
        // "maintenance" as the reason. After that the launch counts as failed, so a later "online"
        // alone doesn't open the gate.
        if (_status != Online && !startupId.empty()) Report(startupId, _status);
        co_return call->Refuse("KivoWorld network unavailable");
    }

    const double begin = _clocks.Unscaled();  // a pause costs connections, but no time
    const auto timeout = call->Route().TimeoutSeconds();
    auto request = co_await call->Send(timeout);
    if (MayRepeat(*call, request->Result(), startupId)) {
        // With a timeout of 10 s of which 3.4 s are spent, the second attempt gets 6 s. Without a
        // timeout nothing is left by this count, so there is no second attempt.
        const double secondsLeft = std::floor(timeout.value_or(0) - (_clocks.Unscaled() - begin));
        if (secondsLeft >= 1) request = co_await call->Send(float(secondsLeft));
    }
    if (!request->Result().IsSuccess) OnFailed(*call, request->Result(), startupId);
    co_return request;
}

bool KivoWorldNetwork::IsOpen() const { return !_isDisposed && !_hasFailed && _status == Online; }

// Only a read can be repeated without doing harm, and only what went wrong on the way may go better the next time.
bool KivoWorldNetwork::MayRepeat(const NetworkCall& call, const IServiceRequestResult& result,
                                 const std::string& startupId) const {
    if (result.IsSuccess || call.Route().Details().Method != HttpMethod::GET) return false;
    // A status of 502 to 504 counts as trouble on the way; a 500 alone isn't enough for a
    // repetition.
    const bool hasFailedOnTheWay = result.Error == static_cast<int>(NetworkClientError::ConnectionError) ||
                                   (call.StatusCode() >= 502 && call.StatusCode() <= 504);
    // The gate may have closed, or another launch begun, while the first attempt was under way.
    return hasFailedOnTheWay && IsOpen() && !startupId.empty() && startupId == _startupId;
}

void KivoWorldNetwork::OnFailed(const NetworkCall& call, const IServiceRequestResult& result, const std::string& startupId) {
    if (startupId.empty() || result.Error == static_cast<int>(ServiceRequestError::Cancelled)) return;
    // If the host has gone offline during the call, that is the reason given, whatever the error
    // was and even if the sender will try again.
    if (_status != Online)
        Report(startupId, _status);
    else if (IsServiceFailure(result) && !call.IsTriedAgain)
        Report(startupId, "serviceError");
}

void KivoWorldNetwork::Report(const std::string& startupId, const std::string& reason) {
    if (_isDisposed || _hasFailed || startupId != _startupId) return;
    // Set before the callback runs, so that a request made from within it is refused and can't
    // report a second time.
    _hasFailed = true;
    _reportFailure(startupId, reason);
}
