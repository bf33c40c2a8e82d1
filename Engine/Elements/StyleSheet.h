// A sheet in a subset of CSS: classes, type names, #names, descendants, :disabled and :active; variables as "--name" and
// "var(--name)".
#pragma once
#include "Elements/StyleProperties.h"

#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

class Assets;
class Element;

// One part of a selector, such as "Button.primary:active".
struct SelectorStep {
    std::string Type, Name;
    std::vector<std::string> Classes;
    bool IsDisabled = false, IsActive = false;
    bool Matches(const Element& element) const;
};

class StyleRule {
public:
    bool Matches(const Element& element) const;
    int Specificity() const { return _specificity; }  // the more specific selector wins

    // With the variables substituted. A declaration that is invalid after that is logged and left out.
    const std::vector<StyleDeclaration>& Declarations(const std::shared_ptr<const StyleVariables>& variables) const;
    const std::vector<std::pair<std::string, std::string>>& Variables() const { return _block->Variables; }

private:
    friend class StyleSheet;
    friend class StyleSheetParser;
    struct Line {
        std::string Name, Text, Place;
    };
    struct Block {  // shared by all selectors before it
        std::vector<Line> Lines;
        std::vector<std::pair<std::string, std::string>> Variables;
        bool UsesVariables = false;
        mutable bool IsRead = false;
        mutable std::shared_ptr<const StyleVariables> ReadWith;
        mutable std::vector<StyleDeclaration> Declarations;
    };
    std::vector<SelectorStep> _steps;  // the outermost first
    int _specificity = 0;
    std::shared_ptr<Block> _block;
};

class StyleSheet {
public:
    // The source names the sheet in errors, which are std::runtime_error with file, line and what was expected.
    static std::shared_ptr<StyleSheet> Parse(std::string_view text, std::string_view source);
    static std::shared_ptr<StyleSheet> Load(Assets& assets, const std::string& path);

    // Appends the rules that match, in the order in which they are written.
    void Collect(const Element& element, std::vector<const StyleRule*>& rules) const;

    // Whether a selector uses this class, "#name" or state for an ancestor, so that changing it restyles descendants.
    bool AffectsDescendants(std::string_view word) const { return _ancestorWords.contains(word); }

private:
    friend class StyleSheetParser;
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    void Index();

    std::vector<StyleRule> _rules;
    std::unordered_map<std::string, std::vector<int>, Hash, std::equal_to<>> _byWord;  // the last step's name, class or type
    std::unordered_set<std::string, Hash, std::equal_to<>> _ancestorWords;
};
