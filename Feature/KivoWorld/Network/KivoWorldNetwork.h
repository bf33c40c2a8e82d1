#pragma once
#include "Injection/Named.h"
#include "Network/IKivoWorldNetwork.h"

#include <functional>

class Clocks;

// Knows the present launch and what the host says of the network. A read that fails on the way gets a second chance. The first
// serious failure of a launch is reported, and ends all requests until the next launch.
class KivoWorldNetwork final : public IKivoWorldNetwork {
public:
    using ReportFailure = std::function<void(const std::string& startupId, const std::string& reason)>;

    KivoWorldNetwork(Named<"startupId", std::string> startupId, Named<"networkStatus", std::string> status,
                     Named<"reportFailure", ReportFailure> reportFailure, const Clocks& clocks);
    void Dispose() { _isDisposed = true; }

    void BeginLaunch(const std::string& startupId, const std::string& status);
    void UpdateAvailability(const std::string& startupId, const std::string& status);
    void StartupFailed() { Report(_startupId, "startup"); }

    bool IsOpen() const override;
    Task<NetworkCall::Request> Pass(std::shared_ptr<NetworkCall> call) override;

private:
    bool MayRepeat(const NetworkCall& call, const IServiceRequestResult& result, const std::string& startupId) const;
    void OnFailed(const NetworkCall& call, const IServiceRequestResult& result, const std::string& startupId);
    void Report(const std::string& startupId, const std::string& reason);

    const ReportFailure _reportFailure;
    const Clocks& _clocks;
    std::string _startupId;
    std::string _status;      // "online", "offline" or "maintenance", which are also reasons of a report
    bool _hasFailed = false;  // the present launch has reported its failure
    bool _isDisposed = false;
};
