// Fills its rectangle with two colours that run into each other. The colours lie in the vertices, so it needs no texture.
#pragma once
#include "Canvas/Graphic.h"
#include "Maths/Gradient.h"

class GradientImage final : public Graphic {
public:
    enum class GradientType { Vertical, Horizontal, Diagonal, Radial, Custom };

    const std::shared_ptr<Texture>& GetTexture() const { return _texture.Share(); }
    void SetTexture(std::shared_ptr<Texture> texture);
    GradientType GetGradientType() const { return _gradientType; }
    void SetGradientType(GradientType type);
    const Gradient& GetGradient() const { return _gradient; }
    void SetGradient(Gradient gradient);
    // The gradient's ends; setting one makes a gradient of just these two.
    Colour TopColor() const { return _topColor; }
    void SetTopColor(Colour colour);
    Colour BottomColor() const { return _bottomColor; }
    void SetBottomColor(Colour colour);
    float Angle() const { return _angle; }  // degrees, for custom gradients
    void SetAngle(float degrees);
    bool UseGradient() const { return _useGradient; }
    void SetUseGradient(bool use);

protected:
    void OnPopulateMesh(MeshBuilder& builder) override;
    std::shared_ptr<const Texture> MainTexture() const override { return GetTexture(); }

private:
    void ReadEnds();
    void UseEnds();
    std::array<Colour, 4> CornerColours(const Rect& rect) const;  // from the lower left one, clockwise

    Asset<Texture> _texture;
    GradientType _gradientType = GradientType::Vertical;
    Gradient _gradient;
    float _angle = 0;
    bool _useGradient = true;
    Colour _topColor = Colour::White, _bottomColor = Colour::Black;

public:
    using Serialised = Extends<GradientImage, Graphic, &GradientImage::_texture, &GradientImage::_gradientType,
                               &GradientImage::_gradient, &GradientImage::_angle, &GradientImage::_useGradient>;
};
