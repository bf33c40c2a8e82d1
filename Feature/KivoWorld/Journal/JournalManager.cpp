/*
 * Keeps the journal as one key space over several stores and sends their changes on through one
 * event. A key whose namespace a registered store has claimed is read and written there alone;
 * others live in a default store chosen by value type. SetValue, Increment, Modify and the seeding
 * store values through Write, which checks the key and guards its type. Expressions are split by
 * JournalDsl and their right sides parsed into values first. Narrel's variables are looked up in
 * the journal, then in the program.
 */
#include "Journal/JournalManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Journal/JournalConditionParser.h"
#include "Journal/JournalDsl.h"
#include "Narrel/NarrelText.h"
#include "Records/EnumNames.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

JournalValue FromNarrel(const NarrelValue& value) {
    if (const auto* flag = std::get_if<bool>(&value)) return JournalValue::Bool(*flag);
    if (const auto* number = std::get_if<float>(&value)) return JournalValue::Number(*number);
    if (const auto* text = std::get_if<std::string>(&value)) return JournalValue::String(*text);
    return {};
}

// Any value has a text, but only a Bool is a bool and only a Number a number.
bool Take(const JournalValue& from, bool& value) {
    value = from.BoolValue;
    return from.Type == JournalValueType::Bool;
}
bool Take(const JournalValue& from, float& value) {
    value = from.NumberValue;
    return from.Type == JournalValueType::Number;
}
bool Take(const JournalValue& from, std::string& value) {
    const auto text = from.Type == JournalValueType::None ? JournalText() : from.ToString();
    value = text.value_or("");
    return text.has_value();
}

}  // namespace

JournalManager::JournalManager(const JournalEntryBank* bank) {
    for (auto* store : _defaultStores)
        store->OnChanged().Subscribe(*this, [this](const JournalChange& change) { _onChanged.Raise(change); });
    // The bank's entries go straight to the stores, past Write's checks. Its map holds each key
    // once, so no key lands in two default stores.
    if (!bank)
        KivoWorldLog.Error("Encountered null initialBank");
    else
        for (const auto& [key, value] : bank->Entries) DefaultStoreOf(value.Type).Write(key, value);
}

void JournalManager::RegisterStore(IJournalStore* store) {
    if (!store) return KivoWorldLog.Error("Encountered null store");
    _registeredStores.push_back(store);
    // A store without a template is never found by key; it takes part in GetAll, Clear and the
    // change event.
    if (const auto* keys = store->Template()) {
        const auto [place, isNew] = _storesByNamespace.insert_or_assign(keys->Namespace(), store);
        if (!isNew) KivoWorldLog.Error("Overwriting existing store for namespace '" + place->first + "'");
        Migrate(*store);
    }
    // Subscribing after Migrate means that changes the store raises while entries move in are not
    // sent on by this subscription.
    store->OnChanged().Subscribe(*this, [this](const JournalChange& change) { _onChanged.Raise(change); });
}

// Entries that came before their store move into it. What it refuses stays where it was.
void JournalManager::Migrate(IJournalStore& store) {
    for (auto* from : _defaultStores) {
        const auto move = [&](const auto& entries) {
            for (const auto& [key, held] : entries) {
                JournalValue value;
                if (!store.Template()->Matches(key) || !from->TryRead(key, value)) continue;
                store.Write(key, value);
                // Write returns nothing, so Contains shows whether the store has the entry; only
                // then may the old one go.
                if (store.Contains(key)) from->Erase(key);
            }
        };
        // A separate copy, so that erasing from the store doesn't disturb the loops over it.
        const auto present = from->GetAll();
        move(present.Bools);
        move(present.Numbers);
        move(present.Strings);
    }
}

Subscription JournalManager::Subscribe(const Living& owner, std::function<void(const JournalChange&)> listener) {
    return _onChanged.Subscribe(owner, std::move(listener));
}

IJournalStore* JournalManager::FindOwner(const std::string& key) const {
    // "$bag__hat" is looked up as "$bag", and a key without a delimiter as a whole, which is how a
    // store for a single key is found.
    const auto found = _storesByNamespace.find(JournalKeyTemplate::NamespaceOf(key));
    return found == _storesByNamespace.end() ? nullptr : found->second;
}

IJournalStore& JournalManager::DefaultStoreOf(JournalValueType type) {
    if (type == JournalValueType::Bool) return _defaultBools;
    if (type == JournalValueType::String) return _defaultStrings;
    return _defaultNumbers;
}

bool JournalManager::Contains(const std::string& key) const {
    JournalValue value;
    return TryRead(key, value);
}

bool JournalManager::TryRead(const std::string& key, JournalValue& value) const {
    // The owner's answer is final, even when it has no such key. Among the default stores a key is
    // in one at most, since Write refuses a second type, so the first hit will do.
    if (const auto* owner = FindOwner(key)) return owner->TryRead(key, value);
    return std::ranges::any_of(_defaultStores, [&](const auto* store) { return store->TryRead(key, value); });
}

bool JournalManager::TryReadAs(const std::string& key, JournalValueType type, JournalValue& value) const {
    return TryRead(key, value) && value.Type == type;
}

bool JournalManager::TryGetBool(const std::string& key, bool& value) const {
    JournalValue held;
    const bool found = TryReadAs(key, JournalValueType::Bool, held);
    // On false this may come from an entry of another type, so only the return value tells whether
    // it counts.
    value = held.BoolValue;
    return found;
}

bool JournalManager::TryGetNumber(const std::string& key, float& value) const {
    JournalValue held;
    const bool found = TryReadAs(key, JournalValueType::Number, held);
    value = held.NumberValue;
    return found;
}

bool JournalManager::TryGetString(const std::string& key, JournalText& value) const {
    JournalValue held;
    const bool found = TryReadAs(key, JournalValueType::String, held);
    value = held.StringValue;
    return found;
}

void JournalManager::SetValue(const std::string& key, bool value) { Write(key, JournalValue::Bool(value)); }

void JournalManager::SetValue(const std::string& key, float value) { Write(key, JournalValue::Number(value)); }

void JournalManager::SetValue(const std::string& key, const std::string& value) {
    if (value.empty())
        Erase(key);
    else
        Write(key, JournalValue::String(value));
}

void JournalManager::Write(const std::string& key, const JournalValue& value) {
    if (std::string error; !JournalKeyValidator::IsValid(key, error))
        return KivoWorldLog.Error("Failed to write entry: " + error);
    if (auto* owner = FindOwner(key)) return owner->Write(key, value);
    auto& store = DefaultStoreOf(value.Type);
    // The key is there but not in this type's store, so another type holds it. With "$visits" at
    // 2, writing the text "two" is logged and the 2 stays; erasing the key first frees it for a
    // new type.
    if (!store.Contains(key) && Contains(key))
        return KivoWorldLog.Error(
            fmt::format("Journal key '{}' cannot change type to {}; rejecting write", key, EnumName(value.Type)));
    store.Write(key, value);
}

void JournalManager::Erase(const std::string& key) {
    if (auto* owner = FindOwner(key)) return owner->Erase(key);
    for (auto* store : _defaultStores) store->Erase(key);
}

void JournalManager::Increment(const std::string& key, float amount) {
    JournalValue present;
    if (TryRead(key, present) && present.Type != JournalValueType::Number)
        return KivoWorldLog.Error("Failed to increment/decrement " + key + ": it is not a number");
    Write(key, JournalValue::Number(present.NumberValue + amount));
}

bool JournalManager::Compare(const std::string& expression) {
    if (Trimmed(expression).empty()) {
        KivoWorldLog.Error("Encountered null or empty expression");
        return false;
    }
    if (!JournalConditionParser::IsComplexExpression(expression)) return EvaluateSingleCondition(expression);
    return JournalConditionParser::Evaluate(expression,
                                            [this](const std::string& condition) { return EvaluateSingleCondition(condition); });
}

bool JournalManager::EvaluateSingleCondition(const std::string& condition) const {
    const auto parts = JournalDsl::TryParseComparison(condition);
    std::string error;
    if (!parts || !JournalKeyValidator::IsValid(parts->Key, error)) return false;
    const auto right = JournalValueParsing::Parse(ResolveVariableReference(parts->Key, parts->RawValue));
    JournalValue left;
    const bool exists = TryRead(parts->Key, left);
    // A missing key borrows the type of the right side, so "$visits < 3" compares numbers even
    // before "$visits" is written. `exists` goes along because "==" with empty text asks for just
    // that.
    if (!exists) left = JournalValue::GetDefault(right.Type);
    bool result = false;
    // A comparison that can't be made is false whatever the operator: a number "!=" a non-empty
    // text is false too.
    return JournalDsl::TryCompare(left, parts->Operator, right, exists, result) && result;
}

JournalText JournalManager::ResolveVariableReference(const std::string& key, const std::string& raw) const {
    if (!JournalDsl::IsVariableReference(raw)) return raw;
    JournalValue value;
    if (TryRead(raw, value)) return value.ToString();
    // A reference to a missing key takes the default of the left key's type, or of a number when
    // that key is missing too, so that the two sides can be compared.
    const auto type = TryRead(key, value) ? value.Type : JournalValueType::Number;
    return JournalValue::GetDefault(type).ToString();
}

void JournalManager::Modify(const std::string& expression) {
    const auto parts = JournalDsl::TryParseModification(expression);
    if (!parts) return KivoWorldLog.Error("Encountered invalid modification (" + expression + ")");
    const auto& [key, op, raw] = *parts;
    if (std::string error; !JournalKeyValidator::IsValid(key, error))
        return KivoWorldLog.Error("Failed to modify entry: " + error);

    // The right side is taken as written; a variable there isn't looked up as it is in Compare.
    const auto operand = JournalValueParsing::Parse(raw);
    // Has to come before TryApply, which would pass the empty text on to Write as a value.
    if (JournalDsl::IsRemove(op, operand)) return Erase(key);
    JournalValue current, result;
    // A new key starts at the default for the operand's type, which lets "$visits += 1" create it.
    if (!TryRead(key, current)) current = JournalValue::GetDefault(operand.Type);
    if (JournalDsl::TryApply(current, op, operand, result)) Write(key, result);
}

JournalEntries JournalManager::GetAll() const {
    JournalEntries all;
    const auto add = [](const auto& entries, auto& to) {
        for (const auto& [key, value] : entries) to.insert_or_assign(key, value);
    };
    const auto addStores = [&](const auto& stores) {
        for (const auto* store : stores) {
            const auto entries = store->GetAll();
            add(entries.Bools, all.Bools);
            add(entries.Numbers, all.Numbers);
            add(entries.Strings, all.Strings);
        }
    };
    // Registered stores come second and replace entries of the same key and type, in line with
    // TryRead, where the owner goes first.
    addStores(_defaultStores);
    addStores(_registeredStores);
    return all;
}

void JournalManager::Clear() {
    for (auto* store : _defaultStores) store->Clear();
    // Loops over a copy, because a listener that registers a store during a change would make the
    // vector grow under the loop.
    for (auto* store : std::vector(_registeredStores)) store->Clear();
}

void JournalManager::SetAllVariables(const JournalEntries& entries, bool clear) {
    // Without `clear`, entries that aren't listed stay. Going through SetValue keeps the key
    // check, the owner lookup and the type rule.
    if (clear) Clear();
    for (const auto& [key, value] : entries.Numbers) SetValue(key, value);
    for (const auto& [key, value] : entries.Strings) SetValue(key, value.value_or(""));
    for (const auto& [key, value] : entries.Bools) SetValue(key, value);
}

void JournalManager::SeedDeclaredVariables(const NarrelProgram& program) {
    // Uses Write rather than SetValue, so an empty initial text is passed on as a value instead of
    // erasing the key.
    for (const auto& [name, initialValue] : program.Variables)
        if (!Contains(name)) Write(name, FromNarrel(initialValue));
}

NarrelVariableKind JournalManager::GetVariableKind(const std::string& name) const {
    // An entry in the journal wins over the program, so one with a smart variable's name hides the
    // computation.
    if (Contains(name)) return NarrelVariableKind::Stored;
    return _program ? _program->KindOf(name) : NarrelVariableKind::Unknown;
}

// Finds a variable by its kind: a smart one is computed, a stored one comes from the journal or
// else from its initial value. After false, `value` is not a result, though it may have been
// written to.
template <class T>
bool JournalManager::TryGetVariable(const std::string& name, T& value) const {
    value = {};
    const auto kind = GetVariableKind(name);
    if (kind == NarrelVariableKind::Unknown) return false;
    if (kind == NarrelVariableKind::Smart) {
        if (!_smartVariables) {
            KivoWorldLog.Error("Failed to retrieve smart variable " + name + ": SmartVariableEvaluator is not set");
            return false;
        }
        NarrelValue computed;
        return _smartVariables->TryCompute(name, computed) && Take(FromNarrel(computed), value);
    }
    JournalValue held;
    // An entry that Take refuses doesn't end the search: the program's initial value is tried
    // next.
    if (TryRead(name, held) && Take(held, value)) return true;
    const auto* initialValue = _program ? _program->FindInitialValue(name) : nullptr;
    return initialValue && Take(FromNarrel(*initialValue), value);
}

bool JournalManager::TryGetValue(const std::string& name, bool& value) const { return TryGetVariable(name, value); }
bool JournalManager::TryGetValue(const std::string& name, float& value) const { return TryGetVariable(name, value); }
bool JournalManager::TryGetValue(const std::string& name, std::string& value) const { return TryGetVariable(name, value); }
