#pragma once
#include "Records/Members.h"
#include "Records/OrderedMap.h"

#include <optional>
#include <string>
#include <vector>

// The translation of one word or phrase of a line.
struct HintTokenPayload {
    std::string Token;
    int Occurrence = 1;  // of the token in the line, counted from 1
    std::string Translation;
    std::string Romanization;

    static constexpr Wire WireNames[] = {{"Token", "t"}, {"Occurrence", "n"}, {"Translation", "h"}, {"Romanization", "r"}};
};

struct HintPayload {
    std::string Lock;
    std::vector<HintTokenPayload> Tokens;
};

struct TtsPayload {
    std::string Url;
};

struct KeywordTranslationPayload {
    std::string Text;
    std::vector<std::string> SpeakAlternatives;
};

// A word of the day for the flashcards.
struct KeywordPayload {
    std::string Lock;
    std::string Prompt;
    KeywordTranslationPayload BestTranslation;
    std::vector<KeywordTranslationPayload> OtherAcceptedTranslations;
};

// What the day's dialogue says and how, by line id.
struct LocalizationPayload {
    OrderedMap<std::string, std::string> Strings;
    OrderedMap<std::string, HintPayload> Hints;
    OrderedMap<std::string, std::optional<TtsPayload>> Tts;
    OrderedMap<std::string, KeywordPayload> Keywords;
    OrderedMap<std::string, std::vector<std::string>> LineTags;
};

// The day's dialogue: compiled programs in base64, by the name of their project.
struct NarrelPayload {
    std::string PlatformProjectBase64;
    std::string FlashcardsProjectBase64;
    std::vector<std::string> WelcomeEntryNodeNames;  // of the flashcards program
    OrderedMap<std::string, std::string> OnboardingProjectsBase64;
    OrderedMap<std::string, std::string> QuestProjectsBase64;
    OrderedMap<std::string, std::string> ShopProjectsBase64;
    OrderedMap<std::string, std::string> TvDistractorProjectsBase64;
    OrderedMap<std::string, std::string> BulletinDistractorProjectsBase64;
    std::optional<LocalizationPayload> Localization{std::in_place};
};
