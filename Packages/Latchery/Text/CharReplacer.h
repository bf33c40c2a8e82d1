#pragma once
#include "Latchery/Text/CharArray.h"

#include <memory>
#include <optional>
#include <typeindex>
#include <vector>

// Fills the placeholders of a text, as in "[minute]m [second]s". Bind, write, clear and bind again: the bindings wait in a pool
// of their thread between uses, so that allocates nothing.
class CharReplacer {
public:
    enum class DelimiterType { SquareBracket, CurlyBracket, RoundBracket, AngleBracket };

    // The value of a placeholder. For a kind of your own: take one with GetBinding, fill it in, and hand it to AddBinding.
    struct IBinding {
        virtual ~IBinding() = default;
        virtual void Reset() = 0;  // forgets key and value, before it goes back to the pool
        virtual void WriteTo(CharArray& target) const = 0;

        std::string Key;
    };
    struct StringBinding final : IBinding {
        void Reset() override;
        void WriteTo(CharArray& target) const override { target.Write(Value); }

        std::string Value;
    };
    struct IntBinding final : IBinding {
        void Reset() override;
        void WriteTo(CharArray& target) const override { target.Write(Value); }

        int Value = 0;
    };
    struct CharArrayBinding final : IBinding {
        void Reset() override;
        void WriteTo(CharArray& target) const override;

        std::shared_ptr<const CharArray> Value;
    };

    // The latest binding of a key wins. More than 51 are an error: somebody has forgotten to clear.
    CharReplacer& Bind(std::string_view key, std::string_view value) { return BindAs<StringBinding>(key, value); }
    CharReplacer& Bind(std::string_view key, int value) { return BindAs<IntBinding>(key, value); }
    CharReplacer& Bind(std::string_view key, const std::shared_ptr<const CharArray>& value) {
        return BindAs<CharArrayBinding>(key, value);
    }
    CharReplacer& AddBinding(std::unique_ptr<IBinding> binding);
    void Clear();

    // One from the pool, or else a new one.
    template <std::derived_from<IBinding> T>
    static std::unique_ptr<T> GetBinding() {
        std::unique_ptr<T> idle(static_cast<T*>(TakeIdle(typeid(T)).release()));
        return idle ? std::move(idle) : std::make_unique<T>();
    }

    struct Placeholder {
        std::string_view Key;
        std::size_t Start, End;  // with its delimiters
    };
    static std::optional<Placeholder> FindPlaceholder(std::string_view text,
                                                      DelimiterType delimiters = DelimiterType::SquareBracket);
    // A placeholder without a binding stays as it is written.
    CharArray& WriteReplacedTo(CharArray& target, std::string_view text,
                               DelimiterType delimiters = DelimiterType::SquareBracket) const;

private:
    template <class T>
    CharReplacer& BindAs(std::string_view key, const auto& value) {
        auto binding = GetBinding<T>();
        binding->Key = key;
        binding->Value = value;
        return AddBinding(std::move(binding));
    }
    static std::unique_ptr<IBinding> TakeIdle(std::type_index type);
    const IBinding* Find(std::string_view key) const;

    std::vector<std::unique_ptr<IBinding>> _bindings;
};
