#pragma once
#include "Messaging/BufferedStream.h"
#include "ServiceMap/IServiceMappingRepo.h"

class ServiceMappingRepo final : public IServiceMappingRepo {
public:
    const ServiceMap& Mappings() const override { return _mappings; }
    ISubscriber<ServiceMap>& OnMappingsChanged() override { return _publisher; }

    void AddMapping(const std::string& service, const std::string& target) override;
    void AddMapping(const ServiceMap& mappings) override;
    void RemoveMapping(const std::string& service) override { UpdateMapping({}, {service}); }
    void RemoveMapping(const std::vector<std::string>& services) override;
    void UpdateMapping(const ServiceMap& add, const std::vector<std::string>& remove) override;
    void ClearMappings() override;

private:
    ServiceMap _mappings;
    BufferedStream<ServiceMap> _publisher{ServiceMap()};
};
