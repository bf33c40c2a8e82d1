/*
 * Answers which languages and level apply, from the account in the player state. Getters go
 * through Context, which caches the account, and fill gaps with defaults; the availability checks
 * read the state afresh and can thus differ from the cache.
 */
#include "Language/LanguageManager.h"

#include "Foundation/Extensions.h"
#include "PlayerState/IPlayerStateReader.h"

namespace {

// ES and B1 give "es-B1".
std::string LocaleKey(LanguageCode code, LanguageLevel level) {
    return LanguageCodeExtensions::ToLowerTag(code).append("-").append(EnumName(level));
}

}  // namespace

LanguageManager::Account LanguageManager::ReadAccount() const {
    const auto* state = _playerStateReader.Current();
    if (!state) return {};
    const auto profile = state->Profile.value_or(ProfileState());
    const auto progression = state->LanguageCourseProgression.value_or(LanguageCourseProgression());
    return {LanguageCodeExtensions::TryParse(profile.FromLanguage), LanguageCodeExtensions::TryParse(profile.LearningLanguage),
            TryParseEnum<LanguageLevel>(progression.CefrLevel)};
}

const LanguageManager::Account& LanguageManager::Context() {
    // Nothing is cached until a state exists, so early callers get defaults and later ones the
    // account. After that even absent values stay as they are.
    if (!_hasContext && _playerStateReader.Current()) {
        _context = ReadAccount();
        _hasContext = true;
    }
    return _context;
}

LanguageCode LanguageManager::FromLanguageCode() { return Context().From.value_or(LanguageCode::EN); }

LanguageCode LanguageManager::AccountLearningLanguageCode() { return Context().Learning.value_or(LanguageCode::EN); }

// The override is looked at on each call and never enters the cache, so clearing it brings the
// account's language back.
LanguageCode LanguageManager::LearningLanguageCode() { return LearningLanguageOverride.value_or(AccountLearningLanguageCode()); }

LanguageLevel LanguageManager::LearningLanguageLevel() { return Context().Level.value_or(LanguageLevel::A1); }

std::string LanguageManager::FromLocaleKey() { return LocaleKey(FromLanguageCode(), FromLanguageLevel()); }

std::string LanguageManager::LearningLocaleKey() { return LocaleKey(LearningLanguageCode(), LearningLanguageLevel()); }

// Tells a real account value from the English that FromLanguageCode falls back to.
bool LanguageManager::IsFromLanguageAccountValueAvailable() { return ReadAccount().From.has_value(); }

bool LanguageManager::IsLearningLanguageAccountValueAvailable() { return ReadAccount().Learning.has_value(); }

bool LanguageManager::IsCefrLevelAccountValueAvailable() { return ReadAccount().Level.has_value(); }
