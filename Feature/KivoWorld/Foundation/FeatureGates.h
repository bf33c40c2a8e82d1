/*
 * Declares the feature gates, their list and the manager that stores them. Reading and switching
 * are separate interfaces, so code that only asks about a gate can't change it. One manager
 * implements both over the same preferences, so a switch shows at the next reading.
 */
#pragma once
#include <string>
#include <vector>

class Preferences;

// A switch that lasts from visit to visit.
struct FeatureGate {
    static constexpr const char* PrefKeyPrefix = "KivoWorld.FeatureGates.";

    std::string Id;
    std::string DisplayName;
    bool DefaultEnabled = false;

    // The stored switch is found by this key, so changing an Id or the prefix loses what was
    // stored under the old one.
    std::string PrefKey() const { return PrefKeyPrefix + Id; }
};

struct KivoWorldFeatureGates {
    static const FeatureGate DifficultySurvey;
    static const std::vector<FeatureGate>& All();
};

class IFeatureGates {
public:
    virtual ~IFeatureGates() = default;
    virtual bool IsEnabled(const FeatureGate& gate) const = 0;
};

class IFeatureGatesDebug {
public:
    virtual ~IFeatureGatesDebug() = default;
    virtual void SetEnabled(const FeatureGate& gate, bool enabled) = 0;
};

// Keeps only what differs from a gate's default.
class FeatureGateManager final : public IFeatureGates, public IFeatureGatesDebug {
public:
    explicit FeatureGateManager(Preferences& preferences) : _preferences(preferences) {}
    bool IsEnabled(const FeatureGate& gate) const override;
    void SetEnabled(const FeatureGate& gate, bool enabled) override;

private:
    Preferences& _preferences;
};
