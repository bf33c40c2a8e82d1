#pragma once
#include "Animation/IAnimatable.h"
#include "Canvas/Image.h"
#include "Canvas/RawImage.h"
#include "Messaging/Event.h"

// One tint for a branch of the interface: the color of the images that it lists, and a factor for each TintExtension below it.
class TintGroup final : public Component, public IAnimatable {
public:
    Event<Color> OnTintChanged;

    Color Tint() const { return _tint; }
    void SetTint(Color tint);
    void HandleTintChanged();

    // Clips can move "tint.r", "tint.g", "tint.b" and "tint.a".
    std::function<void(float)> SetterOf(std::string_view property) override;

protected:
    void OnEnabled() override { HandleTintChanged(); }

private:
    Color _tint = Color::White;
    std::vector<Ref<Image>> _tintedImages;
    std::vector<Ref<RawImage>> _tintedRawImages;

public:
    using Serialised = Members<TintGroup, &TintGroup::_tint, &TintGroup::_tintedImages, &TintGroup::_tintedRawImages>;
};
