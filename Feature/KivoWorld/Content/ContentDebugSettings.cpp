/*
 * Decides which backend serves the world and writes that choice into a request header. An entry in
 * the service map wins over StagingServer, both when the server is looked up and when the header
 * is built.
 */
#include "Content/ContentDebugSettings.h"

#include "ServiceMap/IServiceMappingRepo.h"
#include "ServiceMap/ServiceMappingConstants.h"
#include "Web/WebHeaders.h"

namespace {

const std::string WorldBackend(ServiceMappingConstants::ServiceID::KivoworldBackend);

}  // namespace

std::optional<std::string> ContentDebugSettings::EffectiveServer() const {
    const auto* mapped = _repo.Mappings().Find(WorldBackend);
    return mapped ? std::optional(*mapped) : StagingServer;
}

bool ContentDebugSettings::UseStageResources() const {
    // Digits alone may follow the prefix: "stage-12" counts, while "stage-" and "stage-1a" don't.
    constexpr std::string_view prefix = "stage-";
    const auto server = EffectiveServer().value_or("");
    return server.starts_with(prefix) && server.size() > prefix.size() &&
           server.find_first_not_of("0123456789", prefix.size()) == std::string::npos;
}

void ContentDebugSettings::Apply(WebHeaders& headers) const {
    // Entries are joined as "a=x;b=y", and with no entries the header isn't set at all.
    std::string value;
    const auto add = [&value](const std::string& service, const std::string& target) {
        value += (value.empty() ? "" : ";") + service + "=" + target;
    };
    for (const auto& [service, target] : _repo.Mappings()) add(service, target);
    if (StagingServer && !_repo.Mappings().contains(WorldBackend)) add(WorldBackend, *StagingServer);
    if (!value.empty()) headers.Set(ServiceMappingConstants::HeaderField, value);
}
