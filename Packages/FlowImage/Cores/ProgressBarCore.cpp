/*
 * Fills a bar up to an edge that EdgeFraction works out from the image's fill amount.
 * OnPopulateMesh then either trims the plain image's mesh there, quad by quad through CutAt and
 * CutQuad, or builds a sliced bar of that length. Update copies the fill amount of another image,
 * if one is given.
 */
#include "FlowImage/Cores/ProgressBarCore.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void ProgressBarCore::Update() {
    Image* image = GetImage();
    if (_parentFiller && image && !Approximately(_parentFiller->FillAmount(), image->FillAmount()))
        image->SetFillAmount(_parentFiller->FillAmount());
}

float ProgressBarCore::EdgeFraction(float amount) const {
    if (_flip) amount = 1 - amount;
    // An empty or reversed range is ignored. With 0.1 to 0.9 and _flip, an amount of 0.25 becomes
    // 0.75 and then 0.1 + 0.8 * 0.75 = 0.7, so the bar covers 0.7 to 1.
    const bool isNarrowed = (_maxPercent < 1 || _minPercent > 0) && _minPercent < _maxPercent;
    return isNarrowed ? Mix(_minPercent, _maxPercent, amount) : amount;
}

void ProgressBarCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    const float fraction = EdgeFraction(fill.Amount), length = fill.Area.Size()[BarAxis()];
    PlaceLocator(_progressLocator, fill, fraction);
    if (PreloadVertexData()) return CutAt(builder, fill.Area.Min()[BarAxis()] + std::max(_minPixelSize, length * fraction));

    const float edge = std::max(InverseLerp(0, length, _minPixelSize), fraction);
    _flip ? AddSlicedBar(builder, fill, edge, 1) : AddSlicedBar(builder, fill, 0, edge);
}

// Takes the mesh for quads of two triangles each.
void ProgressBarCore::CutAt(MeshBuilder& builder, float edge) {
    constexpr std::size_t QuadSize = 6;
    builder.ExportTriangles(_stream);
    // Quads that stay move forward over dropped ones; kept never passes first, so nothing unread
    // is overwritten.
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

    // Corners beyond the edge are pulled back onto it, and the texture is cut, not squeezed: a
    // quad from 0 to 100 with UV 0 to 1, cut at 25, gets UV 0.25 there.
    for (CanvasVertex& vertex : quad) {
        if (_flip ? vertex.Position[axis] > edge : vertex.Position[axis] < edge) continue;
        vertex.Position[axis] = edge;
        vertex.Uvs[0][axis] = Mix(minUv, maxUv, InverseLerp(min, max, edge));
    }
    return true;
}
