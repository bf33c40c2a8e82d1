#pragma once
#include "Elements/Element.h"
#include "Tasks/Living.h"

class Clocks;
class Documents;

// What of the screen neither the device nor the HUD nor a toast covers, in panel units. Whatever floats over the town stays
// there.
class FreeArea final : public Living {
public:
    FreeArea(Documents& documents, const Clocks& clocks) : _documents(documents), _clocks(clocks) {}

    // For as long as the element is shown.
    void KeepClearOf(const std::shared_ptr<Element>& element) { _covers.push_back(element); }

    Vector2 Screen() const;  // the size of all
    // What is free over the whole width. Its upper edge glides, so that markers make way for a toast without a jump.
    Rect Get();

    // Something stands at a point, and its body is measured from there. How far does it have to move to lie between the HUD's bar
    // and the lower edge? What is too large is centred.
    Vector2 ShiftIntoSight(Vector2 point, const Rect& body);
    // And how far upwards from there, if it would lie on a button in a lower corner?
    float LiftOverButtons(Vector2 point, const Rect& body);

private:
    template <class Action>
    void ForEachCover(const Action& action);

    Documents& _documents;
    const Clocks& _clocks;
    std::vector<std::weak_ptr<Element>> _covers;
    float _top = 0;
    double _measuredAt = -1;
};
