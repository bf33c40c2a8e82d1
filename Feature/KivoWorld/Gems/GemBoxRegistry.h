#pragma once
#include "Assets/AssetReference.h"
#include "Scene/Template.h"

#include <map>

enum class GemBoxType { Box, Gem };

// The templates of a gem box and of a gem.
class GemBoxRegistry {
public:
    struct Entry {
        ::GemBoxType GemBoxType = ::GemBoxType::Box;
        AssetReference<Template> Prefab;
    };

    explicit GemBoxRegistry(std::vector<Entry> entries = {}) : _gemBoxEntries(std::move(entries)) {}
    static std::shared_ptr<GemBoxRegistry> Load(Assets& assets, const std::string& path);

    // Of two rows for one type the first counts.
    const Entry* TryGetGemBoxEntry(GemBoxType type);

private:
    std::vector<Entry> _gemBoxEntries;
    std::map<GemBoxType, Entry> _byType;  // built on first use

public:
    using Serialised = Members<GemBoxRegistry, &GemBoxRegistry::_gemBoxEntries>;
};
