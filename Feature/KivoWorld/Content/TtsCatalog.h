/*
 * Maps line ids to the URLs of their recordings. SetEntries replaces the whole map, and GetUrl
 * answers from it until the next SetEntries or Clear.
 */
#pragma once
#include "Content/NarrelPayload.h"

#include <unordered_map>

// Where lines that were spoken beforehand can be heard. Ids are taken exactly as they come.
class ITtsCatalog {
public:
    virtual ~ITtsCatalog() = default;
    virtual std::optional<std::string> GetUrl(const std::string& lineId) const = 0;
    virtual void SetEntries(const OrderedMap<std::string, std::optional<TtsPayload>>* entries) = 0;  // nothing clears them
    virtual void Clear() = 0;
};

class TtsCatalog final : public ITtsCatalog {
public:
    std::optional<std::string> GetUrl(const std::string& lineId) const override {
        const auto found = _urls.find(lineId);
        return found == _urls.end() ? std::nullopt : std::optional(found->second);
    }
    void SetEntries(const OrderedMap<std::string, std::optional<TtsPayload>>* entries) override {
        // Clearing comes before the null check, so old entries go even when nothing replaces them.
        Clear();
        if (!entries) return;
        // Lines without a payload or with an empty URL are skipped, so GetUrl gives nullopt for
        // them and never an empty string.
        for (const auto& [lineId, payload] : *entries)
            if (payload && !payload->Url.empty()) _urls.insert_or_assign(lineId, payload->Url);
    }
    void Clear() override { _urls.clear(); }

private:
    std::unordered_map<std::string, std::string> _urls;
};
