// A burst over a captured piece, with the points that it brought or cost.
#pragma once
#include "Items/BoardDecoration.h"

class TextLabel;

class CaptureFeedbackDecoration final : public BoardDecoration {
public:
    const std::string& PointsText() const { return _pointsText; }
    void SetPoints(const std::string& text);
    void ResetForSpawn() override;

private:
    Ref<TextLabel> _label;
    std::string _pointsText;

public:
    using Serialised = Extends<CaptureFeedbackDecoration, BoardDecoration, &CaptureFeedbackDecoration::_label>;
};
