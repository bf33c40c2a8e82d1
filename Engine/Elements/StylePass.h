// Finds the style of every element that isn't up to date and sets transitions off.
#pragma once
#include "Elements/ElementStyling.h"

#include <memory>
#include <vector>

class Element;

class StylePass {
public:
    explicit StylePass(double now) : _now(now) {}
    void Run(Element& top);

    std::vector<std::shared_ptr<Element>> Moving;  // those in which a transition began

private:
    struct Above {
        const Style& Look;
        bool IsShown;
        StylingWork Work;
    };
    void Visit(Element& element, const Above& above);
    // What the elements below have to do again because of it.
    StylingWork Resolve(Element& element, const Above& above, StylingWork work);
    void FindRules(Element& element);
    Style Compute(const Element& element, const Style& above) const;

    double _now;
    std::vector<const StyleSheet*> _sheets;  // those that hold where the walk is now
};
