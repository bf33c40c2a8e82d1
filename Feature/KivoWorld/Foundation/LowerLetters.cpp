/*
 * Lowers text with the root locale, so "I" becomes "i" even where the device's language is
 * Turkish.
 */
#include "Foundation/LowerLetters.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>

std::string LowerLetters(std::string_view text) {
    std::string lowered;
    return icu::UnicodeString::fromUTF8({text.data(), std::int32_t(text.size())})
        .toLower(icu::Locale::getRoot())
        .toUTF8String(lowered);
}
