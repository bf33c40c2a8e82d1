/*
 * Stores a tint and passes it on, first to subscribers and then to the listed images; references
 * that are empty are skipped.
 */
#include "FlowImage/Mutators/TintGroup.h"

void TintGroup::SetTint(Color tint) {
    _tint = tint;
    HandleTintChanged();
}

void TintGroup::HandleTintChanged() {
    OnTintChanged.Raise(_tint);
    for (const auto& image : _tintedImages)
        if (image) image->SetColor(_tint);
    for (const auto& image : _tintedRawImages)
        if (image) image->SetColor(_tint);
}

std::function<void(float)> TintGroup::SetterOf(std::string_view property) {
    for (const auto& [name, channel] :
         {std::pair{"tint.r", &Color::R}, {"tint.g", &Color::G}, {"tint.b", &Color::B}, {"tint.a", &Color::A}})
        if (property == name)
            return [this, channel](float value) {
                // Stores the value first and tells the others only if it differs, whereas SetTint
                // tells them each time.
                if (std::exchange(_tint.*channel, value) != value) HandleTintChanged();
            };
    // An unknown property gets an empty function.
    return {};
}
