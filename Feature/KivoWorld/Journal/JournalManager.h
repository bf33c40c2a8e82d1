/*
 * Serves two interfaces from one object, the journal's and that of dialogue variables, and
 * GetAllVariables hands out the same entries as GetAll. Callers work by key, and the private
 * helpers deal in stores and in JournalValue, which can carry any of the three types. Stores from
 * outside join through RegisterStore and are held by plain pointer, so they must live for as long
 * as the manager uses them.
 */
#pragma once
#include "Journal/IJournalManager.h"
#include "Journal/JournalEntryBank.h"
#include "Narrel/NarrelVariables.h"

#include <vector>

// Routes each key to the store that owns its namespace, all others to three stores of its own, one for each type. Also keeps the
// variables of the running dialogue.
class JournalManager final : public IJournalManager, public INarrelVariables, public Living {
public:
    explicit JournalManager(const JournalEntryBank* bank);

    void RegisterStore(IJournalStore* store) override;
    Subscription Subscribe(const Living& owner, std::function<void(const JournalChange&)> listener) override;
    bool TryGetBool(const std::string& key, bool& value) const override;
    bool TryGetNumber(const std::string& key, float& value) const override;
    bool TryGetString(const std::string& key, JournalText& value) const override;
    bool Contains(const std::string& key) const override;
    using IJournalManager::SetValue;
    void SetValue(const std::string& key, bool value) override;
    void SetValue(const std::string& key, float value) override;
    void SetValue(const std::string& key, const std::string& value) override;
    void Increment(const std::string& key, float amount) override;
    // Goes through Increment, so Decrement of 2 is an Increment of -2 and both follow the same
    // rules.
    void Decrement(const std::string& key, float amount) override { Increment(key, -amount); }
    bool Compare(const std::string& expression) override;
    void Modify(const std::string& expression) override;
    JournalEntries GetAll() const override;
    void Clear() override;
    void SeedDeclaredVariables(const NarrelProgram& program) override;

    bool TryGetValue(const std::string& name, bool& value) const override;
    bool TryGetValue(const std::string& name, float& value) const override;
    bool TryGetValue(const std::string& name, std::string& value) const override;
    // Shares ownership, so the program stays alive here even if the caller lets go of it.
    void SetProgram(std::shared_ptr<const NarrelProgram> program) override { _program = std::move(program); }
    // Not owned: the object must outlive its use here, or be replaced by null first.
    void SetSmartVariables(INarrelSmartVariables* smartVariables) override { _smartVariables = smartVariables; }
    NarrelVariableKind GetVariableKind(const std::string& name) const;
    JournalEntries GetAllVariables() const { return GetAll(); }
    void SetAllVariables(const JournalEntries& entries, bool clear);

private:
    IJournalStore* FindOwner(const std::string& key) const;
    IJournalStore& DefaultStoreOf(JournalValueType type);
    bool TryRead(const std::string& key, JournalValue& value) const;
    bool TryReadAs(const std::string& key, JournalValueType type, JournalValue& value) const;
    void Write(const std::string& key, const JournalValue& value);
    void Erase(const std::string& key);
    void Migrate(IJournalStore& store);
    bool EvaluateSingleCondition(const std::string& condition) const;
    JournalText ResolveVariableReference(const std::string& key, const std::string& raw) const;
    template <class T>
    bool TryGetVariable(const std::string& name, T& value) const;

    // These three get an id for messages but no key template, so their Template() is null and they
    // claim no namespace.
    JournalStore<bool> _defaultBools{"default_bools"};
    JournalStore<float> _defaultNumbers{"default_numbers"};
    JournalStore<JournalText> _defaultStrings{"default_strings"};
    // Points into this very object and must stay below the three stores. A copied manager would
    // still point at the stores of the first.
    const std::vector<IJournalStore*> _defaultStores{&_defaultBools, &_defaultNumbers, &_defaultStrings};
    std::vector<IJournalStore*> _registeredStores;
    std::map<std::string, IJournalStore*> _storesByNamespace;
    Event<JournalChange> _onChanged;
    std::shared_ptr<const NarrelProgram> _program;
    INarrelSmartVariables* _smartVariables = nullptr;
};
