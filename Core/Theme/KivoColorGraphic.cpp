/*
 * Puts a KivoColor on the Graphic of its own object, at once when the color is set and again
 * whenever the base calls Apply.
 */
#include "Theme/KivoColorGraphic.h"

#include "Canvas/Graphic.h"
#include "Scene/SceneObject.h"

void KivoColorGraphic::SetColor(std::shared_ptr<KivoColor> color) {
    _color = std::move(color);
    Apply();
}

void KivoColorGraphic::Apply() {
    auto graphic = _graphic.Lock();
    // A remembered graphic that is gone or sits on another object is replaced by the one found
    // here. Without a color the graphic keeps what it has.
    if (!graphic || &graphic->Object() != &Object()) {
        _graphic = Object().Find<Graphic>();
        graphic = _graphic.Lock();
    }
    if (graphic && _color) graphic->SetColor(_color->Color());
}
