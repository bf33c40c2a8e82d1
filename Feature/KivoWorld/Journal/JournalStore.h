#pragma once
#include "Journal/JournalKeys.h"
#include "Journal/JournalValue.h"
#include "Messaging/Event.h"

#include <map>
#include <type_traits>

// All that a store or the whole journal holds, by type and key.
struct JournalEntries {
    std::map<std::string, bool> Bools;
    std::map<std::string, float> Numbers;
    std::map<std::string, JournalText> Strings;
};

// Where the entries of a namespace live.
class IJournalStore {
public:
    virtual ~IJournalStore() = default;

    virtual const JournalKeyTemplate* Template() const = 0;  // none for a store that owns no namespace
    virtual Event<JournalChange>& OnChanged() = 0;
    virtual bool Contains(const std::string& key) const = 0;
    virtual bool TryRead(const std::string& key, JournalValue& value) const = 0;
    virtual void Write(const std::string& key, const JournalValue& value) = 0;
    virtual void Erase(const std::string& key) = 0;
    virtual JournalEntries GetAll() const = 0;
    virtual void Clear() = 0;
};

// A store for values of one type: bool, float or JournalText.
template <class T>
class JournalStore final : public IJournalStore {
    static_assert(std::is_same_v<T, bool> || std::is_same_v<T, float> || std::is_same_v<T, JournalText>,
                  "JournalStore<T> is not supported; use bool, float, or string");

public:
    explicit JournalStore(std::string id, std::optional<JournalKeyTemplate> keys = {})
        : Id(std::move(id)), _template(std::move(keys)) {}

    const std::string Id;  // in messages

    const JournalKeyTemplate* Template() const override { return _template ? &*_template : nullptr; }
    Event<JournalChange>& OnChanged() override { return _onChanged; }
    bool Contains(const std::string& key) const override { return _entries.contains(key); }
    bool TryRead(const std::string& key, JournalValue& value) const override;
    void Write(const std::string& key, const JournalValue& value) override;
    void Erase(const std::string& key) override;
    JournalEntries GetAll() const override;
    void Clear() override;

    bool TryGetValue(const std::string& key, T& value) const;
    void SetValue(const std::string& key, T value);  // an empty text removes the key
    void Remove(const std::string& key);

private:
    void Put(const std::string& key, T value);

    std::map<std::string, T> _entries;
    Event<JournalChange> _onChanged;
    std::optional<JournalKeyTemplate> _template;
};

struct JournalStoreExtensions {
    // A missing key counts as 0.
    static void Increment(JournalStore<float>& store, const std::string& key, float amount);
    static void Decrement(JournalStore<float>& store, const std::string& key, float amount) { Increment(store, key, -amount); }
};
