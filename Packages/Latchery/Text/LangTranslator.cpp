/*
 * Keeps a copy of one translated text with the values bound to its placeholders; Translate comes
 * first, as it drops earlier bindings and WriteInto throws without it, then Bind.
 */
#include "Latchery/Text/LangTranslator.h"

#include "Common/Errors.h"

LangParamTranslation& LangParamTranslation::Translate(std::string_view translation) {
    _translation = translation;
    _hasTranslation = true;
    Clear();
    return *this;
}

LangParamTranslation& LangParamTranslation::Bind(std::string_view key, int value) {
    _replacer.Bind(key, value);
    return *this;
}

CharArray& LangParamTranslation::WriteInto(CharArray& target) const {
    if (!_hasTranslation) throw InvalidOperation("No translation is available");
    return _replacer.WriteReplacedTo(target, _translation);
}
