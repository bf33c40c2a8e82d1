#pragma once
#include "Latchery/Text/CharArray.h"

#include <memory>
#include <variant>
#include <vector>

// Fills the placeholders of a text, as in "[minute]m [second]s". Bind, write, clear and bind again: it keeps its storage.
class CharReplacer {
public:
    enum class DelimiterType { SquareBracket, CurlyBracket, RoundBracket, AngleBracket };
    // A value that writes itself.
    struct IBinding {
        virtual ~IBinding() = default;
        virtual void WriteTo(CharArray& target) const = 0;
    };

    // The latest binding of a key wins. More than 51 are an error: somebody has forgotten to clear.
    CharReplacer& Bind(std::string_view key, std::string value) { return Add(key, std::move(value)); }
    CharReplacer& Bind(std::string_view key, int value) { return Add(key, value); }
    CharReplacer& Bind(std::string_view key, std::shared_ptr<const CharArray> value) { return Add(key, std::move(value)); }
    CharReplacer& AddBinding(std::string_view key, std::shared_ptr<const IBinding> value) { return Add(key, std::move(value)); }
    void Clear() { _count = 0; }

    // A placeholder without a binding stays as it is written.
    CharArray& WriteReplacedTo(CharArray& target, std::string_view text,
                               DelimiterType delimiters = DelimiterType::SquareBracket) const;

private:
    using Value = std::variant<std::string, int, std::shared_ptr<const CharArray>, std::shared_ptr<const IBinding>>;
    struct Binding {
        std::string Key;
        Value Bound;
    };

    CharReplacer& Add(std::string_view key, Value value);
    const Value* Find(std::string_view key) const;
    static void Write(CharArray& target, const Value& value);

    std::vector<Binding> _bindings;  // those beyond the count wait to be used again
    std::size_t _count = 0;
};
