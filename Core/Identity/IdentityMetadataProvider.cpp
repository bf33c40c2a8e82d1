#include "Identity/IdentityMetadataProvider.h"

#include <unicode/locid.h>

std::string IdentityMetadataProvider::GetUserAgent() const {
    return _userAgent.value_or("KorvalinMobile/7.112.0 (iPhone; iOS 16; Scale/2.00)");
}

std::string IdentityMetadataProvider::GetAcceptLanguage() const {
    const icu::Locale device;
    const std::string language = device.getLanguage(), country = device.getCountry();
    if (country.empty() || language.empty()) return AcceptLanguage(language, "");
    return AcceptLanguage(language + "-" + country, language);
}

std::string IdentityMetadataProvider::AcceptLanguage(const std::string& culture, const std::string& parent) {
    if (culture.empty()) return parent.empty() ? "en-US;q=1.0" : parent + ";q=1.0";
    if (parent.empty() || parent == culture) return culture + ";q=1.0";
    return culture + ";q=1.0," + parent + ";q=0.9";
}
