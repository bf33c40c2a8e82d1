#pragma once
#include "Assets/AssetReference.h"
#include "Scene/Template.h"

#include <map>

struct ReadingEntry {
    std::string ReadingKey;
    AssetReference<Template> Prefab;
};

// The prop for each kind of reading, and how near to its quest's giver it should stand.
class ReadingRegistry {
public:
    explicit ReadingRegistry(std::vector<ReadingEntry> entries = {}) : _readingEntries(std::move(entries)) {}
    static std::shared_ptr<ReadingRegistry> Load(Assets& assets, const std::string& path);

    float MaximumSpawnDistance() const { return std::max(_maximumSpawnDistance, 0.0f); }
    // Of two rows for one key the first counts.
    const ReadingEntry* TryGetReadingEntry(const std::string& readingKey);

private:
    void BuildLookup();

    float _maximumSpawnDistance = 10;
    std::vector<ReadingEntry> _readingEntries;
    std::optional<std::map<std::string, ReadingEntry>> _readingLookup;  // built on first use

public:
    using Serialised = Members<ReadingRegistry, &ReadingRegistry::_maximumSpawnDistance, &ReadingRegistry::_readingEntries>;
};
