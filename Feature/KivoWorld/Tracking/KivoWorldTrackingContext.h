#pragma once
#include "Foundation/Uuid.h"

#include <optional>

class IWorldScoreManager;

// What every analytics event of one visit says.
class KivoWorldTrackingContext {
public:
    explicit KivoWorldTrackingContext(const IWorldScoreManager& worldScore) : _worldScore(worldScore) {}

    static const char* GetClient() { return "android"; }
    static const char* GetEnvironment() { return "production"; }
    // Both are absent until the backend has told a score.
    std::optional<double> WorldScore() const;
    std::optional<int> WorldLevel() const;

    const std::string ActivityUuid = NewUuid();
    std::optional<int> Day;
    std::optional<int> SessionNumber;

private:
    bool HasServerScore() const;

    const IWorldScoreManager& _worldScore;
};
