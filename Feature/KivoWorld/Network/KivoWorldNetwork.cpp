#include "Network/KivoWorldNetwork.h"

#include "Loop/Clocks.h"
#include "Services/ServiceRequestError.h"

namespace {

constexpr const char* Online = "online";

bool IsValidStatus(const std::string& status) { return status == Online || status == "offline" || status == "maintenance"; }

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
    if (startupId != _startupId) _hasFailed = false;
    _startupId = startupId;
    _status = ValidStatus(status);
}

void KivoWorldNetwork::UpdateAvailability(const std::string& startupId, const std::string& status) {
    if (!_isDisposed && !startupId.empty() && startupId == _startupId && IsValidStatus(status)) _status = status;
}

bool KivoWorldNetwork::TryBeginRequest(std::string& startupId) {
    startupId = _startupId;
    if (_isDisposed || _hasFailed) return false;
    if (_status == Online) return true;
    RequestFailed(startupId, static_cast<int>(NetworkClientError::ServerError));
    return false;
}

void KivoWorldNetwork::RequestFailed(const std::string& startupId, int error) {
    if (startupId.empty() || error == static_cast<int>(ServiceRequestError::Cancelled)) return;
    if (_status != Online) return Report(startupId, _status);
    const bool isSerious =
        error >= static_cast<int>(NetworkClientError::ServerError) && error <= static_cast<int>(NetworkClientError::Unknown);
    if (isSerious) Report(startupId, "serviceError");
}

void KivoWorldNetwork::Report(const std::string& startupId, const std::string& reason) {
    if (_isDisposed || _hasFailed || startupId != _startupId) return;
    _hasFailed = true;
    _reportFailure(startupId, reason);
}

bool KivoWorldNetwork::MayRetry(const std::string& startupId) const {
    return !_isDisposed && !_hasFailed && _status == Online && !startupId.empty() && startupId == _startupId;
}

double KivoWorldNetwork::Now() const { return _clocks.Real(); }
