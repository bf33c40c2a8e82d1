#pragma once
#include "Artboards/ChestDrawing.h"
#include "Widgets/VectaArtboard.h"

// The reward chest as somebody who waits for the learner, jumps at each tap, and bursts with joy when it grows or opens.
// Reports "tap", "rare_burst", "epic_burst", "mega_burst", "ready" (for as long as it wants to be opened) and "open".
class ChestArtboard final : public VectaArtboard {
public:
    ChestArtboard();

    void Draw(VectorPainter& painter) override;
    Rect DrawnArea() const override;

private:
    void AddBurst(const std::string& input, const std::string& event);
    void PlayBurst(const std::string& event);
    void Rest();
    void StartInSteps(Moment& moment, float seconds, int steps);
    void Tremble();

    bool IsBursting() const;
    int ShownTier() const;
    ChestPose Pose() const;
    void DrawShadow(VectorPainter& painter, float height) const;

    VectaNumber& _tier = Inputs().Add<VectaNumber>("tier_num", 1.0f);
    VectaBool& _isDark = Inputs().Add<VectaBool>("darkmode_bool");
    VectaBool& _showsSuits = Inputs().Add<VectaBool>("suits_reveal_bool");  // among the treasure, in place of stars
    VectaNumber& _legendaryShadow =
        Inputs().Add<VectaNumber>("legendary_shadow_num");  // above 0 the best chest shines on the ground

    Moment _tapped = Never, _burst = Never, _blinked = Never, _glinted = Never;
    Moment _ready = Never, _trembled = Never, _opened = Never;
    int _drawnTier = 0, _tierBefore = 0;
};
