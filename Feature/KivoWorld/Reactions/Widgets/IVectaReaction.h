#pragma once
#include "Maths/Vector.h"
#include "Messaging/Event.h"
#include "Widgets/IVectaPanelWidget.h"

// A short animation that starts over a character.
class IVectaReaction : public IVectaPanelWidget {
public:
    using IVectaPanelWidget::Play;

    // It has played to its end and hidden itself. Hide doesn't raise it.
    Event<> Hidden;

    virtual void Play(bool skipLeadIn) = 0;
    // In pixels from the bottom left.
    virtual void SetStartScreenPosition(Vector2 characterPosition) = 0;
};
