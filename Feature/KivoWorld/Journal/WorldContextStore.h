/*
 * Lets computed facts pass for a journal store, so that scripts read them by key like any other
 * entry. Reads go to the services passed to the constructor, while the writing half of the
 * interface does nothing. The services are held by reference and must outlive the store.
 */
#pragma once
#include "Injection/Named.h"
#include "Journal/JournalStore.h"
#include "Journal/WorldContextJournalKeys.h"

class Clocks;
class IQuestManager;
class IVocabularyDeckSource;
class IWorldLevelDefinitions;
class IWorldScoreManager;

// The journal's "$context" namespace: facts that nobody writes down, worked out each time they are read.
class WorldContextStore final : public IJournalStore {
public:
    // An hour outside 0 to 23 lets the device's clock decide.
    WorldContextStore(Named<"hourOverride", int> hourOverride, const IQuestManager& quests, const IWorldScoreManager& score,
                      const IWorldLevelDefinitions& levels, const IVocabularyDeckSource& vocabulary, const Clocks& clocks)
        : _hourOverride(hourOverride.Value),
          _quests(quests),
          _score(score),
          _levels(levels),
          _vocabulary(vocabulary),
          _clocks(clocks) {}

    // Returning a template is what marks this store as the owner of a namespace.
    const JournalKeyTemplate* Template() const override { return &WorldContextJournalKeys::Template; }
    // Subscribing works but brings no news: whoever needs a fact must read it again.
    Event<JournalChange>& OnChanged() override { return _neverRaised; }
    bool Contains(const std::string& key) const override;
    bool TryRead(const std::string& key, JournalValue& value) const override;
    JournalEntries GetAll() const override;

    // Writes are dropped without a message, so a script that sets a "$context" key changes
    // nothing.
    void Write(const std::string&, const JournalValue&) override {}
    void Erase(const std::string&) override {}
    void Clear() override {}

private:
    std::string TimeOfDay() const;
    std::optional<bool> ReadBool(const std::string& key) const;
    // Empty for a key that is no fact, which differs from a fact that is false.
    std::optional<bool> ReadQuestFact(const std::string& key) const;
    bool CameWithCurrentLevel(std::string_view unlockId) const;

    const int _hourOverride;
    const IQuestManager& _quests;
    const IWorldScoreManager& _score;
    const IWorldLevelDefinitions& _levels;
    const IVocabularyDeckSource& _vocabulary;
    const Clocks& _clocks;
    Event<JournalChange> _neverRaised;
};
