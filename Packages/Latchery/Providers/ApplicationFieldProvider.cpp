/*
 * Answers the application's fields from three sources: facts copied at construction, clocks read
 * anew at each call, and the default locale of ICU. An editor preview puts samples in place of
 * four fields and hands the rest to ValueOf, so those show real values.
 */
#include "Latchery/Providers/ApplicationFieldProvider.h"

#include "Loop/Clocks.h"

#include <fmt/format.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>

namespace {

// "Spanish"
std::string SystemLanguageName() {
    // Both ICU calls fill the object they are given and return a reference to it, so these two
    // must outlive the chain.
    icu::UnicodeString name;
    std::string text;
    return icu::Locale::getDefault().getDisplayLanguage(icu::Locale::getEnglish(), name).toUTF8String(text);
}

}  // namespace

FieldValue ApplicationFieldProvider::ValueOf(Field field) const {
    switch (field) {
        case Field::ProductName:
            return _facts.ProductName;
        case Field::CompanyName:
            return _facts.CompanyName;
        case Field::BundleId:
            return _facts.BundleId;
        case Field::Version:
            return _facts.Version;
        case Field::EngioVersion:
            return _facts.EngioVersion;
        case Field::Platform:
            return _facts.Platform;
        case Field::SystemLanguage:
            return SystemLanguageName();
        case Field::BuildGUID:
            // The hash has at most 64 bits, so at least the first 16 of the 32 digits are zeros.
            // The standard promises equal hashes only within one run.
            return fmt::format("{:032x}", std::hash<std::string>()(_facts.BundleId + _facts.Version));
        case Field::IsEditor:
        case Field::IsDebug:
        case Field::IsFullRelease:
            return false;
        case Field::TargetFrameRate:
            return _clocks.TargetFrameRate;
    }
    return {};
}

FieldValue ApplicationFieldProvider::GetEditorPreview(Field field) const {
    switch (field) {
        case Field::BuildGUID:
            return "00000000-0000-0000-0000-000000000000";
        case Field::IsEditor:
        case Field::IsDebug:
            return true;
        case Field::TargetFrameRate:
            return 60;
        default:
            return ValueOf(field);
    }
}
