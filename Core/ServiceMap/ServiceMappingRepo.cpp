#include "ServiceMap/ServiceMappingRepo.h"

#include "Logging/LoggerChannel.h"

namespace {

const LoggerChannel& Channel() {
    static const LoggerChannel channel("ServiceMappingRepo");
    return channel;
}

}  // namespace

void ServiceMappingRepo::AddMapping(const std::string& service, const std::string& target) {
    AddMapping(ServiceMap{{service, target}});
}

void ServiceMappingRepo::AddMapping(const ServiceMap& mappings) { UpdateMapping(mappings, {}); }

void ServiceMappingRepo::RemoveMapping(const std::vector<std::string>& services) { UpdateMapping({}, services); }

void ServiceMappingRepo::UpdateMapping(const ServiceMap& add, const std::vector<std::string>& remove) {
    for (const auto& [service, target] : add) {
        _mappings[service] = target;
        Channel().Info("Added: " + service + " = " + target);
    }
    std::string removed;
    for (const auto& service : remove) {
        _mappings.erase(service);
        removed += (removed.empty() ? "" : ",") + service;
    }
    if (!remove.empty()) Channel().Info("Removed: " + removed);
    _publisher.Publish(_mappings);
}

void ServiceMappingRepo::ClearMappings() {
    _mappings.clear();
    _publisher.Publish(_mappings);
}
