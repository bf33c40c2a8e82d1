#include "Latchery/Text/CharReplacer.h"

#include "Common/Errors.h"

#include <utility>

CharReplacer& CharReplacer::Add(std::string_view key, Value value) {
    if (_count > 50) throw InvalidOperation("There are over 50 bindings. Are you not clearing them after each use?");
    if (_count == _bindings.size()) _bindings.emplace_back();
    _bindings[_count].Key = key;
    _bindings[_count++].Bound = std::move(value);
    return *this;
}

const CharReplacer::Value* CharReplacer::Find(std::string_view key) const {
    for (std::size_t index = _count; index-- > 0;)
        if (_bindings[index].Key == key) return &_bindings[index].Bound;
    return nullptr;
}

CharArray& CharReplacer::WriteReplacedTo(CharArray& target, std::string_view text, DelimiterType delimiters) const {
    const char opening = "[{(<"[std::to_underlying(delimiters)], closing = "]})>"[std::to_underlying(delimiters)];
    while (true) {
        const auto end = text.find(closing, text.find(opening));
        if (end == std::string_view::npos) return target.Write(text);
        const auto start = text.rfind(opening, end);  // passes over stray opening delimiters
        if (const Value* value = Find(text.substr(start + 1, end - start - 1)))
            Write(target.Write(text.substr(0, start)), *value);
        else
            target.Write(text.substr(0, end + 1));
        text.remove_prefix(end + 1);
    }
}

void CharReplacer::Write(CharArray& target, const Value& value) {
    const auto write = [&]<class T>(const T& bound) {
        if constexpr (std::same_as<T, std::string> || std::same_as<T, int>) {
            target.Write(bound);
        } else {
            if (!bound) throw InvalidOperation("The binding hasn't been initialized");
            if constexpr (requires { bound->Chars(); })
                target.Write(bound->Chars());
            else
                bound->WriteTo(target);
        }
    };
    std::visit(write, value);
}
