#pragma once
#include <optional>

// The learner's world score, from which the world level follows.
class IWorldScoreManager {
public:
    virtual ~IWorldScoreManager() = default;
    virtual float GetScore() const = 0;                          // a debug override counts; 0 before any score
    virtual std::optional<float> TryGetServerScore() const = 0;  // the last one that was accepted
    virtual int GetCurrentLevel() const = 0;
    virtual bool ApplyServerScore(float score) = 0;  // false for one that is negative or not finite
};

// For trying out a level: while an override is set, the backend's scores are kept but not published.
class IWorldScoreDebug {
public:
    virtual ~IWorldScoreDebug() = default;
    virtual bool HasScoreOverride() const = 0;
    virtual void SetScoreOverride(float score) = 0;
    virtual void ClearScoreOverride() = 0;
};
