#pragma once
#include "Injection/EntryPoints.h"
#include "ServiceMap/IServiceMappingProvider.h"
#include "Tasks/Living.h"

#include <string>
#include <vector>

class IServiceMappingRepo;
struct INativeDebugService;
struct NativeToEngioDebugConfig;

// Writes the service map into requests, and keeps it as the host's debug configuration says.
class ServiceMappingProvider final : public Living, public IServiceMappingProvider, public IInitializable {
public:
    ServiceMappingProvider(IServiceMappingRepo& repo, INativeDebugService& nativeDebugService)
        : _repo(repo), _nativeDebugService(nativeDebugService) {}

    void Initialize() override;
    void Apply(WebHeaders& headers) const override;

private:
    void OnDebugConfigChanged(const NativeToEngioDebugConfig& config);

    IServiceMappingRepo& _repo;
    INativeDebugService& _nativeDebugService;
    std::vector<std::string> _nativeSetMappings;  // ids that the host's last configuration named
};
