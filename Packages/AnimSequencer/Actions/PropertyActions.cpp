/*
 * Reads and writes the scene properties that PropertyAction animates, by looking up the component
 * that holds each one on every call. Where Get gives nothing, PropertyAction claims neither a
 * reset nor a preparation, and Set leaves the target as it is.
 */
#include "AnimSequencer/Actions/PropertyActions.h"

#include "Canvas/CanvasGroup.h"
#include "Canvas/Image.h"
#include "Display/SpriteRenderer.h"

std::optional<Vector3> PositionProperty::Get(SceneObject& target) {
    const Vector3 local = target.GetTransform().LocalPosition();
    const auto* rect = target.Find<RectTransform>();
    // The anchored position has only x and y, so z comes from the transform.
    return rect ? Vector3(rect->AnchoredPosition(), local.z) : local;
}

void PositionProperty::Set(SceneObject& target, Vector3 position) {
    auto& transform = target.GetTransform();
    auto* rect = target.Find<RectTransform>();
    if (!rect) return transform.SetLocalPosition(position);
    rect->SetAnchoredPosition(position);
    // Reads the local x and y back after the anchored position was set, so that only z changes
    // here. The x and y of the argument are anchored ones and would be wrong as local ones.
    transform.SetLocalPosition({Vector2(transform.LocalPosition()), position.z});
}

std::optional<Vector2> SizeProperty::Get(SceneObject& target) {
    const auto* rect = target.Find<RectTransform>();
    return rect ? std::optional(rect->SizeDelta()) : std::nullopt;
}

void SizeProperty::Set(SceneObject& target, Vector2 size) {
    if (auto* rect = target.Find<RectTransform>()) rect->SetSizeDelta(size);
}

std::optional<Color> ColorProperty::Get(SceneObject& target) {
    // A graphic goes before a sprite, here as in Set, so that on a target with both the value is
    // read from the component it is written to.
    if (const auto* graphic = target.Find<Graphic>()) return graphic->GetColor();
    if (const auto* sprite = target.Find<SpriteRenderer>()) return sprite->GetColor();
    return std::nullopt;
}

void ColorProperty::Set(SceneObject& target, Color color) {
    if (auto* graphic = target.Find<Graphic>()) return graphic->SetColor(color);
    if (auto* sprite = target.Find<SpriteRenderer>()) sprite->SetColor(color);
}

std::optional<float> AlphaProperty::Get(SceneObject& target) {
    if (const auto* group = target.Find<CanvasGroup>()) return group->Alpha();
    // An empty color stays empty through transform, so a target with neither group, graphic nor
    // sprite has no alpha.
    return ColorProperty::Get(target).transform([](Color color) { return color.A; });
}

void AlphaProperty::Set(SceneObject& target, float alpha) {
    if (auto* group = target.Find<CanvasGroup>()) return group->SetAlpha(Clamp01(alpha));
    // Takes the color afresh at each call, so that red, green and blue keep what another step has
    // given them meanwhile. Eases may overshoot: an alpha of 1.1 is written as 1, and one of −0.1
    // as 0.
    if (const auto color = ColorProperty::Get(target)) ColorProperty::Set(target, WithAlpha(*color, Clamp01(alpha)));
}

std::optional<float> FillAmountProperty::Get(SceneObject& target) {
    const auto* image = target.Find<Image>();
    return image ? std::optional(image->FillAmount()) : std::nullopt;
}

void FillAmountProperty::Set(SceneObject& target, float amount) {
    if (auto* image = target.Find<Image>()) image->SetFillAmount(amount);
}
