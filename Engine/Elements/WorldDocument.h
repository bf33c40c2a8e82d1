#pragma once
#include "Elements/Document.h"
#include "Elements/Panel.h"

// A document that stands in the world like a picture, around its object's place and facing against its forward direction. It
// takes no pointer input.
class WorldDocument final : public Document {
public:
    static constexpr float PixelsPerWorldUnit = 100;

    Vector2 Size() const { return _size; }  // in panel pixels
    void SetSize(Vector2 size);
    void Show(DrawList& list, const View& view) override;
    Panel& GetPanel();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Vector2 _size{100, 100};
    float _sharpness = 4;  // pixels of a letter's picture for each panel pixel
    std::unique_ptr<Panel> _panel;

public:
    using Serialised = Extends<WorldDocument, Document, &WorldDocument::_size, &WorldDocument::_sharpness>;
};
