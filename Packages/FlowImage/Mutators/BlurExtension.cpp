/*
 * Update records positions as the image moves, and each rebuild draws a copy of the mesh at every
 * one of them.
 */
#include "FlowImage/Mutators/BlurExtension.h"

void BlurExtension::Update() {
    // The capacity is fixed here; a later change of _history has no effect on it.
    if (!_trail) _trail.emplace(_history);
    const RectTransform* rect = GetRectTransform();
    if (!rect || Approximately(rect->AnchoredPosition(), _lastPosition)) return;
    _lastPosition = rect->AnchoredPosition();
    _trail->Add(_lastPosition);
    SetVerticesDirty();
}

void BlurExtension::OnDisabled() {
    if (_trail) _trail->Clear();
}

void BlurExtension::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    if (!_trail || !GetRectTransform()) return;
    builder.ExportTriangles(_source);
    _stream.clear();
    float alpha = fill.Color.A;
    // Runs from the newest position to the oldest: with an opaque image and a factor of 0.5, the
    // copies get 0.5, 0.25, 0.125.
    for (const Vector2 position : _trail->Reverse()) {
        alpha *= _alpha;
        const Vector3 offset(position - GetRectTransform()->AnchoredPosition(), 0);
        for (CanvasVertex vertex : _source) {
            vertex.Position += offset;
            vertex.Color = ToColor32(ToColor(vertex.Color) * Color{1, 1, 1, alpha});
            _stream.push_back(vertex);
        }
    }
    // The image itself goes last, to be drawn over its trail.
    _stream.insert(_stream.end(), _source.begin(), _source.end());
    builder.ImportTriangles(_stream);
}
