#pragma once
#include "Elements/Element.h"

class Texture;

// Shows a picture given by code; one from a file is a matter of the sheet ("background-image").
class ImageElement : public Element {
public:
    const std::shared_ptr<const Texture>& Image() const { return _image; }
    void SetImage(std::shared_ptr<const Texture> image);

protected:
    void Paint(ElementPainter& painter) override;

private:
    std::shared_ptr<const Texture> _image;
};
