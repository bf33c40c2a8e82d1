#include "FlowImage/Cores/ProgressBarCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void ProgressBarCore::Update() {
    if (_parentFiller && GetImage() && !Approximately(_parentFiller->FillAmount(), FillAmount()))
        GetImage()->SetFillAmount(_parentFiller->FillAmount());
}

float ProgressBarCore::EdgeFraction() const {
    const float fill = _flip ? 1 - FillAmount() : FillAmount();
    const bool isNarrowed = (_maxPercent < 1 || _minPercent > 0) && _minPercent < _maxPercent;
    return isNarrowed ? Mix(_minPercent, _maxPercent, fill) : fill;
}

void ProgressBarCore::OnPopulateMesh(MeshBuilder& builder) {
    const int axis = BarAxis();
    const float fraction = EdgeFraction();
    PlaceLocator(_progressLocator, fraction);
    if (PreloadVertexData()) return CutAt(builder, PlainRect().Min()[axis] + std::max(_minPixelSize, Size()[axis] * fraction));

    const float edge = std::max(InverseLerp(0, PixelAdjustedRect().Size()[axis], _minPixelSize), fraction);
    _flip ? AddSlicedBar(builder, edge, 1) : AddSlicedBar(builder, 0, edge);
}

// Takes the mesh for quads of two triangles each.
void ProgressBarCore::CutAt(MeshBuilder& builder, float edge) {
    constexpr std::size_t QuadSize = 6;
    builder.ExportTriangles(_stream);
    std::size_t kept = 0;
    for (std::size_t first = 0; first + QuadSize <= _stream.size(); first += QuadSize) {
        if (!CutQuad(std::span(_stream).subspan(first, QuadSize), edge)) continue;
        for (std::size_t corner = 0; corner < QuadSize; ++corner) _stream[kept++] = _stream[first + corner];
    }
    builder.ImportTriangles(std::span(_stream).first(kept));
}

// False if nothing is left of it.
bool ProgressBarCore::CutQuad(std::span<CanvasVertex> quad, float edge) const {
    const int axis = BarAxis();
    const auto extent = [&](auto valueOf) {
        const auto [least, most] = std::ranges::minmax_element(quad, {}, valueOf);
        return std::pair(valueOf(*least), valueOf(*most));
    };
    const auto [min, max] = extent([axis](const CanvasVertex& vertex) { return vertex.Position[axis]; });
    const auto [minUv, maxUv] = extent([axis](const CanvasVertex& vertex) { return vertex.Uvs[0][axis]; });
    if (Approximately(max - min, 0) || (_flip ? max < edge : edge < min)) return false;
    if (_flip ? edge <= min : edge >= max) return true;

    for (CanvasVertex& vertex : quad) {
        if (_flip ? vertex.Position[axis] > edge : vertex.Position[axis] < edge) continue;
        vertex.Position[axis] = edge;
        vertex.Uvs[0][axis] = Mix(minUv, maxUv, InverseLerp(min, max, edge));
    }
    return true;
}
