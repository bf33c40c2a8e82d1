// A callback for a later update of an element's panel. It waits while the element is detached, and never runs before styles and
// layout have been updated once since it was armed.
#pragma once
#include "Elements/ElementOwner.h"

#include <functional>

class ScheduledItem : public std::enable_shared_from_this<ScheduledItem> {
public:
    ScheduledItem(const Element& element, const ElementOwner& owner, std::function<void()> run)
        : _element(element), _owner(owner), _run(std::move(run)) {}

    void Once(double afterSeconds = 0) { Arm(afterSeconds, false); }  // calling it again restarts the delay
    void EveryPass() { Arm(0, true); }
    void Pause();
    bool IsArmed() const { return _isArmed; }

private:
    friend class Panel;
    void Arm(double afterSeconds, bool repeats);

    ElementOwner _element, _owner;
    std::function<void()> _run;
    double _delay = 0, _dueAt = 0;
    long _armedInPass = 0;
    const void* _queuedBy = nullptr;  // the panel whose queue holds it
    bool _isArmed = false, _repeats = false;
};
