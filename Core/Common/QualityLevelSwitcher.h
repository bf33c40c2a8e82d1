#pragma once
#include <string>

class QualityLevels;

struct IQualityLevelSwitcher {
    virtual ~IQualityLevelSwitcher() = default;
    virtual void Apply(const std::string& levelName) = 0;
    virtual void RestoreDefault() = 0;
};

// Switches the engine's quality level by name, and back to the one that it started with.
class QualityLevelSwitcher final : public IQualityLevelSwitcher {
public:
    explicit QualityLevelSwitcher(QualityLevels& levels);

    void Apply(const std::string& levelName) override;
    void RestoreDefault() override { Set(_bootLevel); }
    void Dispose() { RestoreDefault(); }

private:
    void Set(int level);
    std::string NameOf(int level) const;

    QualityLevels& _levels;
    int _bootLevel;
};
