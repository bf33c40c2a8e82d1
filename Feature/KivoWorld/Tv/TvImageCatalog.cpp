/*
 * Keeps the addresses of the stills under trimmed keys. Every SetEntries makes new lists, so a
 * reader's old pointer stays valid but no longer equals the one it gets afterwards.
 */
#include "Tv/TvImageCatalog.h"

#include "Narrel/NarrelText.h"

void TvImageCatalog::SetEntries(const OrderedMap<std::string, std::vector<std::string>>& urlsByKey) {
    _urls.clear();
    // Keys that differ only in outer white space, such as "news" and " news ", become one entry,
    // and the later one wins.
    for (const auto& [written, urls] : urlsByKey)
        if (const std::string key(Trimmed(written)); !key.empty() && !urls.empty())
            _urls[key] = std::make_shared<std::vector<std::string>>(urls);
}

TvImageUrls TvImageCatalog::TryGetUrls(std::string_view imageKey) const {
    const auto found = _urls.find(Trimmed(imageKey));
    return found == _urls.end() ? nullptr : found->second;
}
