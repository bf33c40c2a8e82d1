#pragma once
#include "Host/HostSettings.h"
#include "Identity/KivoIdentity.h"
#include "Server/BackendSettings.h"

#include <memory>

class LocalBackend;

// The backend that the module talks to while the desktop host runs, and the learner who is signed in there.
class HostBackend {
public:
    explicit HostBackend(const HostSettings& settings, BackendSettings local = {});
    ~HostBackend();

    const KivoIdentity& Learner() const { return _learner; }
    const std::string& Origin() const { return _origin; }
    // The one in this process, if there is one.
    LocalBackend* Local() const { return _local.get(); }

private:
    std::unique_ptr<LocalBackend> _local;
    KivoIdentity _learner;
    std::string _origin;
};
