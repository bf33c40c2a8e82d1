#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// The name of an animator's state or parameter. Make it a constant, and it is hashed by the compiler. It doesn't own its text.
class AnimatorName {
public:
    constexpr AnimatorName(std::string_view text = {}) : _text(text) {
        for (const char letter : text) _hash = _hash * 1099511628211 + std::uint8_t(letter);
    }
    constexpr AnimatorName(const char* text) : AnimatorName(std::string_view(text)) {}
    AnimatorName(const std::string& text) : AnimatorName(std::string_view(text)) {}

    constexpr std::string_view Text() const { return _text; }
    constexpr bool operator==(const AnimatorName& other) const { return _hash == other._hash; }

private:
    std::string_view _text;
    std::uint64_t _hash = 0;
};
