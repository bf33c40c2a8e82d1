#pragma once
#include "FlowImage/Cores/AbstractBarCore.h"

// Shows a window of a sliced image, centred on its fill amount.
class PercentileCore final : public AbstractBarCore {
public:
    float SizePercent() const { return _sizePercent; }
    float MinPercent() const { return std::max(Position() - _sizePercent / 2, 0.0f); }
    float MaxPercent() const { return std::min(Position() + _sizePercent / 2, 1.0f); }
    bool IsInPercentile(float amount) const { return MinPercent() <= amount && amount <= MaxPercent(); }
    void SetPositionAndSize(float size, float position);

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    float Position() const { return GetImage() ? GetImage()->FillAmount() : 1; }

    float _sizePercent = 1;                 // the window's length, as a fraction of the bar's
    Ref<RectTransform> _percentileLocator;  // follows the fill amount

public:
    using Serialised =
        Extends<PercentileCore, AbstractBarCore, &PercentileCore::_sizePercent, &PercentileCore::_percentileLocator>;
};
