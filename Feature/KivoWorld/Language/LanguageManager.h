#pragma once
#include "Language/LanguageCode.h"

class IPlayerStateReader;

// What the learner learns, from which language, and how far they are.
class ILanguageManager {
public:
    virtual ~ILanguageManager() = default;

    virtual LanguageCode FromLanguageCode() = 0;
    virtual LanguageLevel FromLanguageLevel() = 0;
    virtual LanguageCode LearningLanguageCode() = 0;
    virtual LanguageLevel LearningLanguageLevel() = 0;
    // They name the localisation of a dialogue line: "en-A1", "es-B1".
    virtual std::string FromLocaleKey() = 0;
    virtual std::string LearningLocaleKey() = 0;
    virtual bool IsFromLanguageAccountValueAvailable() = 0;
    virtual bool IsLearningLanguageAccountValueAvailable() = 0;
    virtual bool IsCefrLevelAccountValueAvailable() = 0;
};

class ILanguageDebug {
public:
    virtual ~ILanguageDebug() = default;

    virtual LanguageCode AccountLearningLanguageCode() = 0;
    std::optional<LanguageCode> LearningLanguageOverride;
};

// Takes the learner's languages from the first player state that is there, and keeps them for the whole visit.
class LanguageManager final : public ILanguageManager, public ILanguageDebug {
public:
    explicit LanguageManager(IPlayerStateReader& playerStateReader) : _playerStateReader(playerStateReader) {}

    LanguageCode FromLanguageCode() override;
    LanguageLevel FromLanguageLevel() override { return LanguageLevel::A1; }
    LanguageCode LearningLanguageCode() override;
    LanguageLevel LearningLanguageLevel() override;
    std::string FromLocaleKey() override;
    std::string LearningLocaleKey() override;
    bool IsFromLanguageAccountValueAvailable() override;
    bool IsLearningLanguageAccountValueAvailable() override;
    bool IsCefrLevelAccountValueAvailable() override;
    LanguageCode AccountLearningLanguageCode() override;

private:
    // What the account says; each is absent while there is no player state, or when it makes no sense.
    struct Account {
        std::optional<LanguageCode> From;
        std::optional<LanguageCode> Learning;
        std::optional<LanguageLevel> Level;
    };
    Account ReadAccount() const;
    const Account& Context();

    IPlayerStateReader& _playerStateReader;
    Account _context;
    bool _hasContext = false;
};
