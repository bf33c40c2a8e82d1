#pragma once
#include <string>
#include <vector>

class Assets;

struct PictureQuality {
    int ShadowMapSize = 2048;  // texels of the longer side; 0 for no shadows
    bool SoftShadows = false;
    int Samples = 4;       // of each pixel, for smooth edges; 0 for one
    float Resolution = 1;  // of the 3D view, as a multiple of the screen's; the interface always has the screen's own
};

struct QualityLevel {
    std::string Name = "Default";
    PictureQuality Picture;
    PictureQuality WithoutGraphicsCard{.Samples = 0};  // for a window that the processor has to draw
};

// How much effort goes into the picture, by the names that activities ask for. The first level holds at the start.
class QualityLevels {
public:
    // Those of Settings/Quality.json, or one default level without that file.
    static std::vector<QualityLevel> Read(Assets& assets);

    explicit QualityLevels(std::vector<QualityLevel> levels);

    const std::vector<std::string>& Names() const { return _names; }
    int Current() const { return _current; }
    // The first one while the number names none.
    const QualityLevel& CurrentLevel() const;
    void Set(int level) { _current = level; }

private:
    std::vector<QualityLevel> _levels;
    std::vector<std::string> _names;
    int _current = 0;
};
