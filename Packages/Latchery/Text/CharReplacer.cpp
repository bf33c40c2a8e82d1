/*
 * Replaces delimited keys in a text with the values bound to them. A binding is taken from the
 * pool of its class, filled, listed by AddBinding, and reset and returned by Clear. Writing leaves
 * the list as it is, so one set of bindings can serve several texts.
 */
#include "Latchery/Text/CharReplacer.h"

#include "Common/Errors.h"

#include <map>
#include <utility>

namespace {

// The idle bindings of one class, oldest first. A vector, since a deque allocates as its ends move on.
std::vector<std::unique_ptr<CharReplacer::IBinding>>& BindingInstancePool(std::type_index type) {
    // Each thread has its own pools, so no lock is needed. A binding goes to the pool of the
    // thread that calls Clear.
    thread_local std::map<std::type_index, std::vector<std::unique_ptr<CharReplacer::IBinding>>> pools;
    return pools[type];
}

}  // namespace

void CharReplacer::StringBinding::Reset() {
    Key.clear();
    Value.clear();
}

void CharReplacer::IntBinding::Reset() {
    Key.clear();
    Value = 0;
}

void CharReplacer::CharArrayBinding::Reset() {
    Key.clear();
    // Gives up its share, so that an idle binding doesn't keep the array alive.
    Value = nullptr;
}

void CharReplacer::CharArrayBinding::WriteTo(CharArray& target) const {
    if (!Value) throw InvalidOperation("The binding hasn't been initialized");
    // The characters are read now, not when bound, so later changes to the array show.
    target.Write(Value->Chars());
}

std::unique_ptr<CharReplacer::IBinding> CharReplacer::TakeIdle(std::type_index type) {
    auto& pool = BindingInstancePool(type);
    if (pool.empty()) return nullptr;
    auto oldest = std::move(pool.front());
    pool.erase(pool.begin());
    return oldest;
}

CharReplacer& CharReplacer::AddBinding(std::unique_ptr<IBinding> binding) {
    if (_bindings.size() > 50) throw InvalidOperation("There are over 50 bindings. Are you not clearing them after each use?");
    if (binding) _bindings.push_back(std::move(binding));
    return *this;
}

void CharReplacer::Clear() {
    for (; !_bindings.empty(); _bindings.pop_back()) {
        IBinding& newest = *_bindings.back();
        newest.Reset();
        // The typeid of a reference gives the actual class, and the cast in GetBinding relies on
        // each pool holding just that class. The moved-from entry is then popped by the loop.
        BindingInstancePool(typeid(newest)).push_back(std::move(_bindings.back()));
    }
}

const CharReplacer::IBinding* CharReplacer::Find(std::string_view key) const {
    for (std::size_t index = _bindings.size(); index-- > 0;)
        if (_bindings[index]->Key == key) return _bindings[index].get();
    return nullptr;
}

std::optional<CharReplacer::Placeholder> CharReplacer::FindPlaceholder(std::string_view text, DelimiterType delimiters) {
    // The enum's value indexes both strings, so its order must match theirs.
    const char opening = "[{(<"[std::to_underlying(delimiters)], closing = "]})>"[std::to_underlying(delimiters)];
    // Without an opening delimiter the search starts at npos and fails too, so one test covers
    // both cases.
    const auto end = text.find(closing, text.find(opening));
    if (end == std::string_view::npos) return std::nullopt;
    // In "[a [b] c" this finds the second "[", so the key is "b".
    const auto start = text.rfind(opening, end);  // passes over stray opening delimiters
    return Placeholder{text.substr(start + 1, end - start - 1), start, end + 1};
}

CharArray& CharReplacer::WriteReplacedTo(CharArray& target, std::string_view text, DelimiterType delimiters) const {
    while (const auto place = FindPlaceholder(text, delimiters)) {
        if (const IBinding* binding = Find(place->Key))
            binding->WriteTo(target.Write(text.substr(0, place->Start)));
        else
            target.Write(text.substr(0, place->End));
        // Only the rest of the text is searched again, so delimiters inside a written value are
        // not replaced.
        text.remove_prefix(place->End);
    }
    return target.Write(text);
}
