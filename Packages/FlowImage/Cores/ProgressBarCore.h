#pragma once
#include "FlowImage/Cores/AbstractBarCore.h"

// Shows the image up to its fill amount: cut off there, or, if it is sliced, as a shorter bar with both its ends.
class ProgressBarCore : public AbstractBarCore, public IUpdate {
public:
    bool PreloadVertexData() const override { return _cutOff || !GetImage() || GetImage()->Type() != ImageType::Sliced; }
    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;
    void Update() override;

private:
    float EdgeFraction(float amount) const;
    void CutAt(MeshBuilder& builder, float edge);
    bool CutQuad(std::span<CanvasVertex> quad, float edge) const;

    bool _flip = false;  // fills from the right or the top
    bool _cutOff = true;
    float _minPixelSize = 0;                 // the edge stays this far from the left or the bottom
    float _minPercent = 0, _maxPercent = 1;  // where the edge is when the bar is empty and when it is full
    Ref<RectTransform> _progressLocator;     // follows the edge
    Ref<Image> _parentFiller;                // whose fill amount is copied

    std::vector<CanvasVertex> _stream;  // kept so that a rebuild allocates nothing

    using Self = ProgressBarCore;

public:
    using Serialised = Extends<Self, AbstractBarCore, &Self::_flip, &Self::_cutOff, &Self::_minPixelSize, &Self::_minPercent,
                               &Self::_maxPercent, &Self::_progressLocator, &Self::_parentFiller>;
    static constexpr Wire WireNames[] = {{"_minPixelSize", "minSize", OlderName}};
};
