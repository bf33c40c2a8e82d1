#pragma once
#include "Journal/JournalStore.h"

struct NarrelProgram;

// The world's memory: dialogue variables and the facts that the world's own parts remember, under keys that begin with "$".
class IJournalManager {
public:
    virtual ~IJournalManager() = default;

    // Keys of the store's namespace live there from now on. The store must last as long as the journal.
    virtual void RegisterStore(IJournalStore* store) = 0;
    // Every effective change in any store, as it happens.
    virtual Subscription Subscribe(const Living& owner, std::function<void(const JournalChange&)> listener) = 0;

    virtual bool TryGetBool(const std::string& key, bool& value) const = 0;
    virtual bool TryGetNumber(const std::string& key, float& value) const = 0;
    virtual bool TryGetString(const std::string& key, JournalText& value) const = 0;
    virtual bool Contains(const std::string& key) const = 0;

    // A key keeps the type of its first value until it is erased; the empty text erases it.
    virtual void SetValue(const std::string& key, bool value) = 0;
    virtual void SetValue(const std::string& key, float value) = 0;
    virtual void SetValue(const std::string& key, const std::string& value) = 0;
    void SetValue(const std::string& key, const char* value) { SetValue(key, std::string(value)); }  // not the bool
    virtual void Increment(const std::string& key, float amount) = 0;
    virtual void Decrement(const std::string& key, float amount) = 0;

    // "$met == true && ($visits > 2 || $name != )"
    virtual bool Compare(const std::string& expression) = 0;
    // "$visits += 1", or "$name =" to erase
    virtual void Modify(const std::string& expression) = 0;

    virtual JournalEntries GetAll() const = 0;
    virtual void Clear() = 0;
    // Gives the program's variables their initial values, but for those that have one already.
    virtual void SeedDeclaredVariables(const NarrelProgram& program) = 0;
};
