// Resolves the style of every element that isn't up to date, and starts transitions.
#pragma once
#include "Elements/ElementStyling.h"

#include <memory>
#include <vector>

class Element;

class StylePass {
public:
    void Run(Element& top, double now);

    std::vector<std::shared_ptr<Element>> Moving;  // those in which a transition began

private:
    struct Above {
        const Style& Look;
        bool IsShown;
        StylingWork Work;
    };
    void Visit(Element& element, const Above& above);
    // Returns how much of the descendants' styles has to be recomputed.
    StylingWork Resolve(Element& element, const Above& above, StylingWork work);
    void FindRules(Element& element);
    const Style& Compute(const Element& element, const Style& above);  // valid until the next call

    double _now = 0;
    Style _computed;                         // kept for the capacity of its lists
    std::vector<const StyleSheet*> _sheets;  // those that apply to the element being visited
};
