// Is on or off; a click toggles it.
#pragma once
#include "Canvas/Selectable.h"
#include "Messaging/Event.h"

class Toggle : public Selectable, public IPointerClickHandler {
public:
    Event<bool> ValueChanged;

    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn);
    void SetIsOnWithoutNotice(bool isOn);

    // The mark that is seen only while it is on.
    void SetMark(Graphic* mark);

    void OnPointerClick(const CanvasPointer& pointer) override;

protected:
    void OnEnabled() override;

private:
    void ShowMark(bool instant);

    bool _isOn = false;
    Ref<Graphic> _mark;

public:
    using Serialised = Extends<Toggle, Selectable, &Toggle::_isOn, &Toggle::_mark>;
};
