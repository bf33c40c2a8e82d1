#pragma once
#include "Widgets/VectaArtboard.h"

// A star for one tap on the chest: still to come (0), next (1), or earned (2 and more).
class StageMarkerArtboard final : public VectaArtboard {
public:
    StageMarkerArtboard();
    void Draw(VectorPainter& painter) override;

private:
    VectaBool& _isDark = Inputs().Add<VectaBool>("darkmode_bool");
    VectaBool& _isSelected = Inputs().Add<VectaBool>("selected_bool");
    VectaNumber& _state = Inputs().Add<VectaNumber>("state_num");
    VectaNumber& _tier = Inputs().Add<VectaNumber>("tier_color_num", 1.0f);
    Moment _changed = Never, _fadedOut = Never;
};
