/*
 * Shows a document on the screen panel that it shares with others, and passes input on to it.
 * Enabling it enters it in the shared list behind All(), which also supplies the panel, images and
 * look. Points arrive in screen coordinates and pass through ToPanel before picking or the panel's
 * pointers use them.
 */
#include "Elements/ScreenDocument.h"

#include "Elements/Documents.h"
#include "Elements/ElementPicker.h"
#include "Elements/ScrollViewElement.h"

#include <glm/ext/matrix_transform.hpp>

void ScreenDocument::OnEnabled() { All().Add(*this); }
void ScreenDocument::OnDisabled() { All().Remove(*this); }

void ScreenDocument::SetSortingOrder(int order) {
    Document::SetSortingOrder(order);
    if (!IsActive()) return;
    // Add has to run again with the new order stored; an inactive document leaves that to
    // OnEnabled.
    All().Remove(*this);
    All().Add(*this);
}

void ScreenDocument::Show(DrawList& list, const View& view) {
    const Panel& panel = All().Screen();
    _painter.Paint(Root(), All().Images());
    // The panel's y grows downwards, the screen's upwards.
    const auto place = glm::translate(Matrix4(1), Vector3(0, view.Pixels().y, 0));
    // At 2 pixels a unit and a height of 1080, panel y 100 lands at 1080 - 200 = 880.
    _painter.Show(list, All().Look(), glm::scale(place, Vector3(panel.PixelsPerUnit(), -panel.PixelsPerUnit(), 1)),
                  SortingOrder());
}

bool ScreenDocument::Takes(Vector2 point) { return PickElement(Root(), All().ToPanel(point)) != nullptr; }
void ScreenDocument::PointerDown(int pointer, Vector2 point) { All().Screen().Pointers().Down(pointer, All().ToPanel(point)); }
void ScreenDocument::PointerMoved(int pointer, Vector2 point) { All().Screen().Pointers().Move(pointer, All().ToPanel(point)); }
void ScreenDocument::PointerUp(int pointer, Vector2 point) { All().Screen().Pointers().Up(pointer, All().ToPanel(point)); }
void ScreenDocument::PointerLost(int pointer) { All().Screen().Pointers().Cancel(pointer); }

void ScreenDocument::Wheel(Vector2 point, float notches) {
    constexpr float step = 60;
    const auto hit = PickElement(Root(), All().ToPanel(point));
    // The innermost scroll view around the hit takes the whole turn, even at its end. Positive
    // notches lower the offset: 2 of them take 200 to 80.
    for (Element* element = hit.get(); element; element = element->Parent())
        if (auto* view = dynamic_cast<ScrollViewElement*>(element)) return view->SetOffset(view->Offset() - notches * step);
}
