#pragma once
#include "Records/OrderedMap.h"

#include <memory>
#include <string>

// The addresses of a show's stills. The same pointer means the same stills, until the day's content is loaded again.
using TvImageUrls = std::shared_ptr<const std::vector<std::string>>;

// The pictures of the day's TV programmes. White space around a key doesn't count, its case does.
class ITvImageCatalog {
public:
    virtual ~ITvImageCatalog() = default;
    // Replaces all entries. Those without a key or without addresses are left out.
    virtual void SetEntries(const OrderedMap<std::string, std::vector<std::string>>& urlsByKey) = 0;
    virtual TvImageUrls TryGetUrls(std::string_view imageKey) const = 0;  // null for an unknown key
};
