/*
 * Draws a document as a flat picture in the scene, on a panel of its own that is made on first use
 * and is on display while the document is enabled.
 */
#include "Elements/WorldDocument.h"

#include "Elements/Documents.h"
#include "Scene/Transform.h"

#include <glm/ext/matrix_transform.hpp>

Panel& WorldDocument::GetPanel() {
    if (!_panel) {
        _panel = std::make_unique<Panel>(All().Text());
        _panel->SetSize(_size, _sharpness);
    }
    return *_panel;
}

void WorldDocument::SetSize(Vector2 size) {
    _size = size;
    if (_panel) _panel->SetSize(size, _sharpness);
}

void WorldDocument::OnEnabled() {
    GetPanel().Top().Add(Root().shared_from_this());
    All().Add(GetPanel());
    All().GetDisplay().AddToWorld(*this);
}

void WorldDocument::OnDisabled() {
    All().GetDisplay().Remove(*this);
    All().Remove(GetPanel());
    Root().RemoveFromParent();
}

void WorldDocument::Show(DrawList& list, const View&) {
    _painter.Paint(Root(), All().Images());
    constexpr float unit = 1 / PixelsPerWorldUnit;
    // 100 panel pixels make one world unit, and y is turned because panels count downwards. The
    // shift by half the size acts first, in pixels, and centres the picture.
    const auto place = glm::scale(GetTransform().ToWorld(), Vector3(unit, -unit, unit));
    _painter.Show(list, All().Look(true), glm::translate(place, Vector3(-_size / 2.0f, 0)), SortingOrder());
}
