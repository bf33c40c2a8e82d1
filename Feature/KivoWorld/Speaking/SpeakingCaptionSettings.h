/*
 * Decides from the learner's current language level whether the captions start switched on; the
 * exercise presenter asks when it shows its media view.
 */
#pragma once
#include "Language/LanguageManager.h"

class ISpeakingCaptionSettings {
public:
    virtual ~ISpeakingCaptionSettings() = default;
    virtual bool CaptionsEnabledByDefault() const = 0;
};

// Intermediate learners listen first, and switch the captions on if they need them.
class SpeakingCaptionSettings final : public ISpeakingCaptionSettings {
public:
    explicit SpeakingCaptionSettings(ILanguageManager& languageManager) : _languageManager(languageManager) {}

    bool CaptionsEnabledByDefault() const override {
        // Read anew on each call rather than kept, so a changed level counts from the next
        // exercise on.
        const LanguageLevel level = _languageManager.LearningLanguageLevel();
        return level != LanguageLevel::B1 && level != LanguageLevel::B2;
    }

private:
    ILanguageManager& _languageManager;
};
