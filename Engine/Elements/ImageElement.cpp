/*
 * Keeps a shared texture, hands it to the painter and reports a change only for a different one.
 */
#include "Elements/ImageElement.h"

#include "Elements/ElementPainter.h"

void ImageElement::SetImage(std::shared_ptr<const Texture> image) {
    if (_image == image) return;
    _image = std::move(image);
    PaintChanged();
}

void ImageElement::Paint(ElementPainter& painter) { painter.DrawImage(_image); }
