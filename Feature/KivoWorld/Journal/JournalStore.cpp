/*
 * Keeps the entries of one type in a map and tells listeners about each change. There are two ways
 * in: SetValue and Remove check the key first, while Write and Erase, which serve the untyped
 * interface, take it as it is. Both ways end in Put or Erase, the places that change the map and
 * raise the event.
 */
#include "Journal/JournalStore.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"

#include <utility>

#include <fmt/format.h>

namespace {

// The overload picks the JournalValueType from the C++ type, so Wrapped(T{}).Type tells which type
// a store holds.
JournalValue Wrapped(bool value) { return JournalValue::Bool(value); }
JournalValue Wrapped(float value) { return JournalValue::Number(value); }
JournalValue Wrapped(JournalText value) { return JournalValue::String(std::move(value)); }

template <class T>
T Unwrapped(const JournalValue& value) {
    if constexpr (std::is_same_v<T, bool>)
        return value.BoolValue;
    else if constexpr (std::is_same_v<T, float>)
        return value.NumberValue;
    else
        return value.StringValue;
}

}  // namespace

template <class T>
bool JournalStore<T>::TryRead(const std::string& key, JournalValue& value) const {
    T held{};
    const bool found = TryGetValue(key, held);
    value = found ? Wrapped(std::move(held)) : JournalValue();
    return found;
}

// A value of another type is logged and dropped, never converted. Unlike SetValue, an empty text
// is stored here, not removed.
template <class T>
void JournalStore<T>::Write(const std::string& key, const JournalValue& value) {
    const auto own = Wrapped(T{}).Type;
    if (value.Type == own) return Put(key, Unwrapped<T>(value));
    KivoWorldLog.Error(
        fmt::format("Type mismatch writing to store '{}': received {}, expected {}", Id, EnumName(value.Type), EnumName(own)));
}

// A new key is stored and announced even if its value is the default, with T{} as the old value.
// For a known key, a number within the tolerance counts as no change: 1.000001 written over 1
// leaves 1 and raises nothing.
template <class T>
void JournalStore<T>::Put(const std::string& key, T value) {
    const auto found = _entries.find(key);
    const auto newValue = Wrapped(value);
    const auto oldValue = Wrapped(found == _entries.end() ? T{} : found->second);
    if (found != _entries.end() && oldValue == newValue) return;
    _entries.insert_or_assign(key, std::move(value));
    // Raised after the map has changed, so a listener that reads the store sees the new value.
    _onChanged.Raise({key, oldValue, newValue, false});
}

template <class T>
void JournalStore<T>::Erase(const std::string& key) {
    const auto found = _entries.find(key);
    if (found == _entries.end()) return;
    // Must be filled before the entry goes, since it takes over the entry's value.
    const JournalChange change{key, Wrapped(std::move(found->second)), Wrapped(T{}), true};
    _entries.erase(found);
    _onChanged.Raise(change);
}

template <class T>
JournalEntries JournalStore<T>::GetAll() const {
    if constexpr (std::is_same_v<T, bool>)
        return {.Bools = _entries, .Numbers = {}, .Strings = {}};
    else if constexpr (std::is_same_v<T, float>)
        return {.Bools = {}, .Numbers = _entries, .Strings = {}};
    else
        return {.Bools = {}, .Numbers = {}, .Strings = _entries};
}

template <class T>
void JournalStore<T>::Clear() {
    // Erasing one by one gives listeners a change for each key. What they add under a new key
    // meanwhile stays.
    for (const auto& [key, value] : std::map(_entries)) Erase(key);  // a copy: listeners may write
}

template <class T>
bool JournalStore<T>::TryGetValue(const std::string& key, T& value) const {
    const auto found = _entries.find(key);
    value = found == _entries.end() ? T{} : found->second;
    return found != _entries.end();
}

template <class T>
void JournalStore<T>::SetValue(const std::string& key, T value) {
    if (std::string error; !JournalKeyValidator::IsValid(key, error))
        return KivoWorldLog.Error("Failed to write entry: " + error);
    // Only a text that is present and empty removes the key; an absent one is stored as an entry.
    if constexpr (std::is_same_v<T, JournalText>)
        if (value && value->empty()) return Remove(key);
    Put(key, std::move(value));
}

template <class T>
void JournalStore<T>::Remove(const std::string& key) {
    if (std::string error; !JournalKeyValidator::IsValid(key, error))
        return KivoWorldLog.Error("Failed to remove entry: " + error);
    Erase(key);
}

// The templates are defined in this file, so other files can link only to the types listed here.
template class JournalStore<bool>;
template class JournalStore<float>;
template class JournalStore<JournalText>;

void JournalStoreExtensions::Increment(JournalStore<float>& store, const std::string& key, float amount) {
    if (std::string error; !JournalKeyValidator::IsValid(key, error))
        return KivoWorldLog.Error("Failed to modify entry: " + error);
    // A missing key starts from 0: adding 2.5 stores 2.5.
    float present = 0;
    store.TryGetValue(key, present);
    store.SetValue(key, present + amount);
}
