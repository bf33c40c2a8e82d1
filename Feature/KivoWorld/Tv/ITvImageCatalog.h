#pragma once
#include "Records/OrderedMap.h"

#include <string>

// The pictures of the day's TV programmes.
class ITvImageCatalog {
public:
    virtual ~ITvImageCatalog() = default;
    virtual void SetEntries(const OrderedMap<std::string, std::vector<std::string>>& urlsByKey) = 0;
};
