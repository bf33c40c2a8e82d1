// Where translations would come in. There are none: every lookup answers with its fallback.
#pragma once
#include "Latchery/Text/CharReplacer.h"

#include <functional>

// The configuration, the tables and one entry of a translation source. They get their members with the first such source.
struct LangConfig {};
struct LangStrings {};
struct Translation {};

struct LangTranslator {
    // How a translation source would report an id that it lacks.
    using OnMissingKeyDelegate = std::function<void(const LangConfig& config, std::string_view key, std::string_view fallback)>;

    static bool HasTran(std::string_view /*id*/) { return false; }
    static std::string_view Translate(std::string_view /*id*/, std::string_view fallback) { return fallback; }
};

// A translated text with parameters in square brackets.
class LangParamTranslation {
public:
    LangParamTranslation& Translate(std::string_view translation);  // forgets the bindings
    LangParamTranslation& Bind(std::string_view key, int value);
    void Clear() { _replacer.Clear(); }
    CharArray& WriteInto(CharArray& target) const;

private:
    std::string _translation;
    bool _hasTranslation = false;
    CharReplacer _replacer;
};

class LangParamTranslator {
public:
    static std::string_view GetTranslationString(std::string_view id, std::string_view fallback) {
        return LangTranslator::Translate(id, fallback);
    }
    // Each call returns the same object.
    LangParamTranslation& Translate(std::string_view id, std::string_view fallback) {
        return _shared.Translate(GetTranslationString(id, fallback));
    }

private:
    LangParamTranslation _shared;
};
