/*
 * Brings the host's service mappings into the repository and writes the repository's whole map
 * into request headers.
 */
#include "ServiceMap/ServiceMappingProvider.h"

#include "NativeDebug/NativeDebugService.h"
#include "ServiceMap/IServiceMappingRepo.h"
#include "ServiceMap/ServiceMappingConstants.h"
#include "Web/WebHeaders.h"

#include <utility>

void ServiceMappingProvider::Initialize() {
    _nativeDebugService.OnDebugConfigChanged().Subscribe(*this, [this](const auto& config) { OnDebugConfigChanged(config); });
}

void ServiceMappingProvider::Apply(WebHeaders& headers) const {
    std::string value;
    // Joins the pairs as "a=x;b=y". An empty map sets no header.
    for (const auto& [service, target] : _repo.Mappings()) value += (value.empty() ? "" : ";") + service + "=" + target;
    if (!value.empty()) headers.Set(ServiceMappingConstants::HeaderField, value);
}

void ServiceMappingProvider::OnDebugConfigChanged(const NativeToEngioDebugConfig& config) {
    // Starts with the ids of the previous configuration and strikes out those named again. After a
    // and b, a configuration with b and c removes only a. Mappings that the host never named stay.
    auto remove = std::exchange(_nativeSetMappings, {});
    for (const auto& [service, target] : config.ServiceMapping) {
        std::erase(remove, service);
        _nativeSetMappings.push_back(service);
    }
    _repo.UpdateMapping(config.ServiceMapping, remove);
}
