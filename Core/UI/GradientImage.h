// Fills its rectangle with two colors that run into each other. The colors lie in the vertices, so it needs no texture.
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
    Color TopColor() const { return _topColor; }
    void SetTopColor(Color color);
    Color BottomColor() const { return _bottomColor; }
    void SetBottomColor(Color color);
    float Angle() const { return _angle; }  // degrees, for custom gradients
    void SetAngle(float degrees);
    bool UseGradient() const { return _useGradient; }
    void SetUseGradient(bool use);

protected:
    void OnPopulateMesh(MeshBuilder& builder) override;
    std::shared_ptr<const Texture> MainTexture() const override { return GetTexture(); }

private:
    void ReadEnds();
    void ReadAuthoredEnds();
    void UseEnds();
    std::array<Color, 4> CornerColors(const Rect& rect) const;  // from the lower left one, clockwise

    Asset<Texture> _texture;
    GradientType _gradientType = GradientType::Vertical;
    Gradient _gradient;
    float _angle = 0;
    bool _useGradient = true;
    Color _topColor = Color::White, _bottomColor = Color::Black;

public:
    using Serialised = Extends<GradientImage, Graphic, &GradientImage::_texture, &GradientImage::_gradientType,
                               &GradientImage::_gradient, &GradientImage::_angle, &GradientImage::_useGradient>;
};
