#pragma once
#include "Messaging/MessageChannel.h"
#include "Records/OrderedMap.h"

#include <string>
#include <vector>

using ServiceMap = OrderedMap<std::string, std::string>;  // service id to target

// Which backend services go to another target than usual: a help for debugging.
class IServiceMappingRepo {
public:
    virtual ~IServiceMappingRepo() = default;
    virtual const ServiceMap& Mappings() const = 0;
    // Hands a new subscriber the present map first.
    virtual ISubscriber<ServiceMap>& OnMappingsChanged() = 0;

    virtual void AddMapping(const std::string& service, const std::string& target) = 0;
    virtual void AddMapping(const ServiceMap& mappings) = 0;
    virtual void RemoveMapping(const std::string& service) = 0;
    virtual void RemoveMapping(const std::vector<std::string>& services) = 0;
    virtual void UpdateMapping(const ServiceMap& add, const std::vector<std::string>& remove) = 0;
    virtual void ClearMappings() = 0;
};
