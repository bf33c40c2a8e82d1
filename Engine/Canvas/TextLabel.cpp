/*
 * Builds a mesh of glyph quads for a text and draws it in one part for each run of letters on the
 * same page. Setters mark the mesh dirty and raise an event; OnPopulateMesh lays out the text and
 * records the runs, and OnMeshBuilt turns these into index ranges. Show compares the wanted scale
 * and the text engine's edition with those of the last build, and rebuilds before listing the
 * parts if either has changed.
 */
#include "Canvas/TextLabel.h"

#include "Canvas/Canvas.h"
#include "Canvas/Canvases.h"
#include "Canvas/MeshBuilder.h"
#include "Runtime/Engine.h"
#include "Text/TextEngine.h"

#include <cmath>
#include <numbers>

TextEngine& TextLabel::Engine() const { return GetEngine().Get<Canvases>().Text(); }

void TextLabel::Change() {
    SetVerticesDirty();
    GeometryChanged.Raise();
}

void TextLabel::SetText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    Change();
}

void TextLabel::SetStyle(const TextStyle& style) {
    if (style == _style) return;
    _style = style;
    Change();
}

void TextLabel::SetVertical(VerticalAlignment alignment) {
    if (std::exchange(_vertical, alignment) != alignment) Change();
}

void TextLabel::SetLook(const TextLook& look) {
    if (look == _look) return;
    _look = look;
    SetVerticesDirty();
    LookChanged.Raise();
}

float TextLabel::FontSize() const {
    return _style.AutoSize ? Engine().Layout(_text, _style, GetRectTransform().GetRect().Size())->FontSize() : _style.Size;
}

Vector2 TextLabel::PreferredSize(float maxWidth) const { return Engine().Measure(_text, _style, maxWidth); }
Vector2 TextLabel::PreferredSize() const { return PreferredSize(Unlimited); }

void TextLabel::OnPopulateMesh(MeshBuilder& builder) {
    builder.Clear();
    _runs.clear();
    // Until Show has measured a scale, the canvas gives one.
    if (_scale <= 0) _scale = GetCanvas() ? GetCanvas()->ScaleFactor() : 1;
    TextEngine& engine = Engine();
    _edition = engine.Edition();
    const Rect rect = GetRectTransform().GetRect();
    const auto layout = engine.Layout(_text, _style, rect.Size());
    TextLook look = _look;
    look.Face = GetColor();
    // The face's alpha also weakens outline and underlay, so that the whole text fades together.
    look.Outline.A *= look.Face.A;
    look.Underlay.A *= look.Face.A;

    // Negative if the text is taller than the rectangle; Middle then lets it stick out about
    // equally above and below.
    const float room = rect.Height - layout->Size().y;
    const float above = _vertical == VerticalAlignment::Top ? 0 : _vertical == VerticalAlignment::Middle ? room / 2 : room;
    // Whole pixels keep the letters sharp.
    const float top = rect.Max().y - std::round(above * _scale) / _scale;
    for (const TextQuad& quad : engine.Draw(*layout, look, _scale)) {
        // The layout counts downwards from the top of the text, the rectangle upwards, hence the
        // subtraction.
        const Rect place{rect.X + quad.Place.X, top - quad.Place.Y - quad.Place.Height, quad.Place.Width, quad.Place.Height};
        const auto& page = engine.Pages()[std::size_t(quad.Page)];
        if (_runs.empty() || _runs.back().Page != page) _runs.push_back({page, std::uint32_t(builder.Indices().size())});
        builder.AddQuad(place, quad.Source, ToColor32(quad.Tint));
    }
}

void TextLabel::OnMeshBuilt(Mesh& mesh) {
    for (std::size_t i = 0; i < _runs.size(); ++i) {
        // Runs that start at 0 and 12 in a mesh of 18 indices give the parts {0, 12} and {12, 6}.
        const std::uint32_t end = i + 1 < _runs.size() ? _runs[i + 1].FirstIndex : std::uint32_t(mesh.Indices.size());
        mesh.Parts.push_back({_runs[i].FirstIndex, end - _runs[i].FirstIndex});
    }
}

// Letters are drawn for the size at which they are seen. While a label grows or shrinks, a coarse ladder of sizes does.
float TextLabel::WantedScale(const DrawItem& common, const View& view) const {
    const Vector3 origin(common.Place[3]), right = origin + Vector3(common.Place[0]);
    // The pixels that one unit along the label's own x axis takes on the screen.
    const float seen = Distance(Vector2(view.WorldToScreen(right)), Vector2(view.WorldToScreen(origin)));
    // Written so that NaN also keeps the old scale.
    if (!(seen > 0) || !std::isfinite(seen)) return _scale;
    const Canvas* canvas = GetCanvas();
    // From 1, a seen scale of 1.5 climbs past 1.41 to 2. Only a canvas in the world also steps
    // down, and not before the scale exceeds 1.5 times the seen one.
    float scale = canvas && !canvas->IsInWorld() ? canvas->ScaleFactor() : 1;
    while (scale * 1.01f < seen && scale < 64) scale *= std::numbers::sqrt2_v<float>;
    if (canvas && canvas->IsInWorld())
        while (scale > seen * 1.5f && scale > 0.1f) scale /= std::numbers::sqrt2_v<float>;
    return scale;
}

void TextLabel::Show(DrawList& list, const DrawItem& common, const View& view) {
    const float scale = WantedScale(common, view);
    // The new scale is stored first, because OnPopulateMesh draws the letters with it.
    if (std::exchange(_scale, scale) != scale || _edition != Engine().Edition()) {
        SetVerticesDirty();
        GetEngine().Get<Canvases>().Build(*this);
    }
    for (int i = 0; i < int(_runs.size()); ++i) ShowPart(list, common, i, _runs[std::size_t(i)].Page.get());
}
