#pragma once
#include "ServiceMap/IServiceMappingProvider.h"

#include <optional>
#include <string>

class IServiceMappingRepo;

class IContentDebugSettings {
public:
    virtual ~IContentDebugSettings() = default;
    std::optional<std::string> StagingServer;
    virtual std::optional<std::string> EffectiveServer() const = 0;
    virtual bool UseStageResources() const = 0;
};

// Sends the world's requests to another backend when the service map or the staging server says so.
class ContentDebugSettings final : public IContentDebugSettings, public IServiceMappingProvider {
public:
    explicit ContentDebugSettings(const IServiceMappingRepo& repo) : _repo(repo) {}

    std::optional<std::string> EffectiveServer() const override;
    bool UseStageResources() const override;
    void Apply(WebHeaders& headers) const override;

private:
    const IServiceMappingRepo& _repo;
};
