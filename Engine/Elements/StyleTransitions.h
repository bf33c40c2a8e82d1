// The properties of one element that are on their way to a new value. Time is handed in, never fetched.
#pragma once
#include "Elements/StyleProperties.h"

#include <bitset>
#include <vector>

class StyleTransitions {
public:
    // Starts at the value shown now. False if `settings` name no transition for the property, or the values can't be
    // interpolated.
    bool Start(StyleProperty property, const Style& settings, const StyleValue& from, const StyleValue& to, double now);
    void Stop(StyleProperty property);
    void StopAll() { _running.clear(); }
    bool IsRunning() const { return !_running.empty(); }
    // Whether the property is under way although the settings no longer name a transition for it.
    bool IsCutOff(StyleProperty property, const Style& settings) const;

    // Advance writes the current values, and returns what they affect and which transitions ended.
    struct Progress {
        StyleEffect Effect = StyleEffect::Nothing;
        bool AffectsDescendants = false;  // an inherited one is among them
        std::bitset<256> Ended;           // by the number of the property
    };
    Progress Advance(double now, Style& shown);
    void Write(Style& shown) const;  // as of the last Advance

private:
    struct Transition {
        StyleProperty Property;
        StyleEasing Easing;
        double StartsAt, Duration;
        StyleValue From, To, Value;
    };
    std::vector<Transition> _running;
};
