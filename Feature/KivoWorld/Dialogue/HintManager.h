/*
 * Keeps hints per line: payloads add up until Clear or Start empties the store.
 */
#pragma once
#include "Content/NarrelPayload.h"
#include "Injection/EntryPoints.h"

#include <unordered_map>

// The translations of the day's words, line by line.
class IHintManager {
public:
    virtual ~IHintManager() = default;
    virtual void Clear() = 0;
    // A null payload, or one without localization, adds nothing.
    virtual void AddPayload(const NarrelPayload* payload) = 0;
    // Both forms of an id, with and without "line:", find the same hints.
    virtual bool TryGetHintsForLine(const std::string& lineId, HintPayload& hints) const = 0;
};

class HintManager final : public IHintManager, public IStartable {
public:
    void Start() override { Clear(); }
    void Clear() override { _hints.clear(); }
    void AddPayload(const NarrelPayload* payload) override;
    bool TryGetHintsForLine(const std::string& lineId, HintPayload& hints) const override;

private:
    std::unordered_map<std::string, HintPayload> _hints;
};
