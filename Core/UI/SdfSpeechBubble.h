// A rounded box with a tip on one of its sides. Its shape is drawn by a shader from a few numbers.
#pragma once
#include "Canvas/Graphic.h"

enum class SdfOutlinePosition { Inside, Outside, Center };
enum class SdfSpeechBubbleTipSide { Bottom, Top, Left, Right };

// Outwards from a side, and along it.
Vector2 NormalOf(SdfSpeechBubbleTipSide side);
Vector2 TangentOf(SdfSpeechBubbleTipSide side);

class SdfSpeechBubble final : public Graphic {
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    Color FillColor() const { return _fillColor; }
    void SetFillColor(Color color);
    float OutlineWidth() const { return _outlineWidth; }
    void SetOutlineWidth(float width);
    SdfOutlinePosition OutlinePosition() const { return _outlinePosition; }
    void SetOutlinePosition(SdfOutlinePosition position);
    Color OutlineColor() const { return _outlineColor; }
    void SetOutlineColor(Color color);

    bool TipEnabled() const { return _tipEnabled; }
    void SetTipEnabled(bool enabled);
    SdfSpeechBubbleTipSide TipSide() const { return _tipSide; }
    void SetTipSide(SdfSpeechBubbleTipSide side);
    // Slides the tip along its side, between the points where the two corner arcs end. 0.5 centres it.
    float TipPosition() const { return _tipPosition; }
    void SetTipPosition(float position);
    float TipWidth() const { return _tipWidth; }  // where it meets the body
    void SetTipWidth(float width);
    float TipLength() const { return _tipLength; }  // from the body's edge to the point, along the tip's own axis
    void SetTipLength(float length);
    float TipAngle() const { return _tipAngle; }  // 0 points straight out of the side
    void SetTipAngle(float degrees);
    float TipRoundness() const { return _tipRoundness; }
    void SetTipRoundness(float roundness);

    void Refresh() { SetAllDirty(); }
    // How far the tip may move from the middle of a side, either way.
    float GetTipTravel(SdfSpeechBubbleTipSide side) const { return TipTravel(BodySize(), side); }

protected:
    void OnCreated() override;
    void OnPopulateMesh(MeshBuilder& builder) override;
    const Material& ModifiedMaterial(const Material& material) override;
    void OnRectChanged() override;

private:
    struct TipGeometry {
        bool Enabled = false;
        Vector2 Apex{0, 0}, BaseA{0, 0}, BaseB{0, 0};
        float Roundness = 0;
    };

    template <class T>
    void Change(T& field, T value);
    Vector2 BodySize() const;
    float CornerRadius(Vector2 size) const;
    float OutlineReach() const;
    float TipTravel(Vector2 size, SdfSpeechBubbleTipSide side) const;
    TipGeometry Tip(Vector2 size) const;
    Vector2 Sink(Vector2 base, Vector2 apex, Vector2 size, float depth) const;

    float _radius = 24;
    Color _fillColor = Color::White;
    float _outlineWidth = 0;
    SdfOutlinePosition _outlinePosition = SdfOutlinePosition::Inside;
    Color _outlineColor = Color::Black;
    bool _tipEnabled = true;
    SdfSpeechBubbleTipSide _tipSide = SdfSpeechBubbleTipSide::Bottom;
    float _tipPosition = 0.5f, _tipWidth = 40, _tipLength = 28, _tipAngle = 0, _tipRoundness = 4;

    std::unique_ptr<Material> _instance;
    const Material* _source = nullptr;  // what the instance was copied from

public:
    using Serialised = Extends<SdfSpeechBubble, Graphic, &SdfSpeechBubble::_radius, &SdfSpeechBubble::_fillColor,
                               &SdfSpeechBubble::_outlineWidth, &SdfSpeechBubble::_outlinePosition,
                               &SdfSpeechBubble::_outlineColor, &SdfSpeechBubble::_tipEnabled, &SdfSpeechBubble::_tipSide,
                               &SdfSpeechBubble::_tipPosition, &SdfSpeechBubble::_tipWidth, &SdfSpeechBubble::_tipLength,
                               &SdfSpeechBubble::_tipAngle, &SdfSpeechBubble::_tipRoundness>;
};
