/*
 * Holds the day's picture addresses in memory as shared lists, which lookups hand out without
 * copying them.
 */
#pragma once
#include "Tv/ITvImageCatalog.h"

#include <map>

class TvImageCatalog final : public ITvImageCatalog {
public:
    void SetEntries(const OrderedMap<std::string, std::vector<std::string>>& urlsByKey) override;
    TvImageUrls TryGetUrls(std::string_view imageKey) const override;

private:
    /* The transparent std::less<> lets a string_view be looked up without making a std::string
       first. */
    std::map<std::string, TvImageUrls, std::less<>> _urls;
};
