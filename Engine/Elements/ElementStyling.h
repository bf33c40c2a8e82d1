// What the style pass keeps for each element.
#pragma once
#include "Elements/StyleProperties.h"
#include "Elements/StyleTransitions.h"

#include <vector>

class StyleRule;
class StyleSheet;

// How much has to be recomputed; each level includes the one before.
enum class StylingWork : std::uint8_t { None, Values, Rules, Tree };

struct ElementStyling {
    std::vector<StyleDeclaration> Inline;
    std::vector<std::shared_ptr<const StyleSheet>> Sheets;  // for the element and all below it
    std::vector<const StyleRule*> Rules;                    // those that match, weakest first
    Style Wanted;                                           // what sheets and inline values say
    Style Shown;                                            // the same, with running transitions applied
    StyleTransitions Transitions;
    StylingWork Work = StylingWork::Tree;
    bool HasWorkBelow = false;
    bool IsMoving = false;  // the panel advances its transitions
    bool IsStyled = false;  // at least once since it was attached
    bool IsShown = false;
};
