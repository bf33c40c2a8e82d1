/*
 * Reads the text of a sheet into rules and finds the rules that fit an element. The parser makes
 * one shared block of lines for each pair of braces and one rule for each selector before it, then
 * Index files every rule under a single word of its last step. Collect looks up only the words
 * that the element carries and lets Matches check the whole selector. Declarations turns the lines
 * of a block into values on first use and keeps the result in the block. Index has to run after
 * the last rule is added, since it stores positions in the list of rules.
 */
#include "Elements/StyleSheet.h"

#include "Assets/Assets.h"
#include "Elements/Element.h"
#include "Elements/StyleValueParser.h"
#include "Logging/Log.h"

#include <algorithm>
#include <stdexcept>

#include <boost/container/small_vector.hpp>

// Whatever the step leaves empty or false sets no condition, so "Button" fits a button with any
// classes and in any state.
bool SelectorStep::Matches(const Element& element) const {
    if (!Type.empty() && element.TypeName() != Type) return false;
    if (!Name.empty() && element.Name() != Name) return false;
    if (IsActive && !element.IsActive()) return false;
    if (IsDisabled && element.IsEnabled()) return false;
    return std::ranges::all_of(Classes, [&](const std::string& name) { return element.HasClass(name); });
}

// Works from the last step, which has to fit the element itself, outward through its ancestors.
// There must be at least one step; ParseSelectors sees to that, because the splitting drops empty
// parts.
bool StyleRule::Matches(const Element& element) const {
    auto step = _steps.rbegin();
    if (!step->Matches(element)) return false;
    // Each outer step takes the nearest ancestor that fits, which leaves most of them to the steps before it.
    ++step;
    // For "Panel List Button" and a button inside Row, List and Panel, Row is passed over, List
    // takes the middle step and Panel the outer one. The loop moves up after each test, so no
    // ancestor serves two steps.
    for (const Element* above = element.Parent(); above && step != _steps.rend(); above = above->Parent())
        if (step->Matches(*above)) ++step;
    return step == _steps.rend();
}

// The result is cached in the block, which all its selectors share. The returned reference shows
// other contents once the block is read again with different variables, so use it before that.
const std::vector<StyleDeclaration>& StyleRule::Declarations(const std::shared_ptr<const StyleVariables>& variables) const {
    const Block& block = *_block;
    // A block without variables is read once, whatever set is handed in. Otherwise the sets are
    // compared by address, not by content.
    if (block.IsRead && (!block.UsesVariables || block.ReadWith == variables)) return block.Declarations;
    block.Declarations.clear();
    block.IsRead = true;
    // Holding the pointer also keeps the old set alive, so a new set can't turn up at the same
    // address and be mistaken for it.
    block.ReadWith = variables;
    for (const auto& line : block.Lines) {
        try {
            // The try stands inside the loop, so a bad line is logged with its place and the lines
            // after it are still read.
            ParseStyleDeclaration(line.Name, SubstituteVariables(line.Text, variables.get()), block.Declarations);
        } catch (const std::invalid_argument& wrong) { Log::Assets().Error(line.Place + ": " + wrong.what()); }
    }
    return block.Declarations;
}

void StyleSheet::Collect(const Element& element, std::vector<const StyleRule*>& rules) const {
    boost::container::small_vector<int, 32> found;
    // Gathers positions instead of pointers, because the order in the sheet has to be restored
    // afterwards.
    const auto add = [&](std::string_view word) {
        const auto candidates = _byWord.find(word);
        if (candidates == _byWord.end()) return;
        for (const int index : candidates->second)
            if (_rules[std::size_t(index)].Matches(element)) found.push_back(index);
    };
    // These lookups cover each kind of key that Index uses. Classes and types share the map
    // without a mark, so a class called "Button" also finds the rules for the type; Matches
    // rejects those that don't fit.
    if (!element.Name().empty()) add("#" + element.Name());
    for (const auto& name : element.Classes()) add(name);
    add(element.TypeName());
    // Rules whose last step has only states, such as ":active", are filed under the empty word.
    add("");
    // The lookups went word by word, so sorting brings back the written order. It also puts
    // duplicates side by side for unique; they arise when a class has the same word as the type.
    std::ranges::sort(found);
    found.erase(std::ranges::unique(found).begin(), found.end());
    // The pointers lead into the sheet's own list, so they are good only as long as the sheet
    // lives.
    for (const int index : found) rules.push_back(&_rules[std::size_t(index)]);
}

void StyleSheet::Index() {
    for (int i = 0; i < int(_rules.size()); ++i) {
        const auto& steps = _rules[std::size_t(i)]._steps;
        const auto& last = steps.back();
        // One key is enough, since an element can't match without carrying that word. "Panel
        // .item.big" is filed under "item", and "Button.big#ok" under "#ok".
        _byWord[!last.Name.empty() ? "#" + last.Name : !last.Classes.empty() ? last.Classes.front() : last.Type].push_back(i);
        // The last step is left out because it describes the element itself. "List.open
        // #row:active Button" adds "open", "#row" and ":active".
        for (std::size_t outer = 0; outer + 1 < steps.size(); ++outer) {
            _ancestorWords.insert(steps[outer].Classes.begin(), steps[outer].Classes.end());
            if (!steps[outer].Name.empty()) _ancestorWords.insert("#" + steps[outer].Name);
            if (steps[outer].IsActive) _ancestorWords.insert(":active");
        }
    }
}

// Walks the text once and remembers the line for errors.
class StyleSheetParser {
public:
    // The text is only viewed and must outlive the parser. The rules copy the words they keep, so
    // the sheet doesn't need it afterwards.
    StyleSheetParser(std::string_view text, std::string_view source) : _text(text), _source(source) {}

    std::shared_ptr<StyleSheet> Parse() {
        auto sheet = std::make_shared<StyleSheet>();
        for (SkipBlanks(); _at < _text.size(); SkipBlanks()) {
            const auto selectors = ReadUntil('{', "'{' after a selector");
            auto rules = ParseSelectors(selectors);
            const auto block = ParseBlock();
            for (auto& rule : rules) {
                rule._block = block;
                sheet->_rules.push_back(std::move(rule));
            }
        }
        sheet->Index();
        return sheet;
    }

private:
    [[noreturn]] void Fail(const std::string& message) const { throw AssetError(Place() + ": " + message); }
    std::string Place() const {
        return _source + ":" + std::to_string(1 + std::ranges::count(_text.substr(0, std::min(_at, _text.size())), '\n'));
    }

    void SkipBlanks() {
        while (_at < _text.size()) {
            if (std::string_view(" \t\r\n").contains(_text[_at]))
                ++_at;
            else if (_text.substr(_at).starts_with("/*")) {
                const auto end = _text.find("*/", _at + 2);
                if (end == _text.npos) Fail("a comment without its end");
                _at = end + 2;
            } else
                return;
        }
    }

    // Moves past the end sign but leaves it out of the result. If the sign is missing, the
    // position hasn't moved yet, so the error names the line where the search began.
    std::string_view ReadUntil(char end, const char* expected) {
        const auto found = _text.find(end, _at);
        if (found == _text.npos) Fail("expected " + std::string(expected));
        const auto part = Trimmed(_text.substr(_at, found - _at));
        _at = found + 1;
        return part;
    }

    // The last value of a block needs no semicolon.
    std::string_view ReadValue() {
        const auto end = _text.find_first_of(";}", _at);
        if (end == _text.npos) Fail("expected ';' after a value");
        const auto value = Trimmed(_text.substr(_at, end - _at));
        // A ';' is stepped over, while a '}' stays for ParseBlock, which ends its loop on it.
        _at = end + (_text[end] == ';');
        return value;
    }

    std::shared_ptr<StyleRule::Block> ParseBlock() {
        auto block = std::make_shared<StyleRule::Block>();
        // At the end of the text there is no '}' either, so the loop goes on to ReadUntil, which
        // reports the unfinished block.
        for (SkipBlanks(); !_text.substr(_at).starts_with('}'); SkipBlanks()) {
            // Taken before reading, so that errors name the line where the property starts,
            // including those that Declarations logs much later.
            const auto place = Place();
            const std::string name(ReadUntil(':', "':' after a property"));
            const std::string value(ReadValue());
            // A brace here means that the search ran across the border of a block: in "a { width }
            // b { left: 0 }" the first name would be "width } b { left".
            if (value.find_first_of("{}") != value.npos || name.find_first_of("{};") != name.npos)
                Fail("expected ';' after a value");
            // Variables stay plain text, since only the property that uses one decides how it is
            // read.
            if (name.starts_with("--")) {
                block->Variables.emplace_back(name, value);
                continue;
            }
            const bool usesVariables = value.contains("var(");
            block->UsesVariables |= usesVariables;
            block->Lines.push_back({name, value, place});
            if (usesVariables) continue;
            try {
                // The result is thrown away; this only makes a mistake fail the whole sheet while
                // it loads. Lines with variables can't be tried yet, because their values come
                // with the call to Declarations.
                std::vector<StyleDeclaration> tried;
                ParseStyleDeclaration(name, value, tried);
            } catch (const std::invalid_argument& wrong) { throw AssetError(place + ": " + wrong.what()); }
        }
        ++_at;
        return block;
    }

    // "Button, .menu .item" gives two rules, the second with two steps. Their blocks are still
    // unset; Parse fills them in before it stores the rules.
    std::vector<StyleRule> ParseSelectors(std::string_view text) {
        std::vector<StyleRule> rules;
        for (const auto one : SplitOutsideBrackets(text, ',')) {
            StyleRule rule;
            for (const auto step : SplitOutsideBrackets(one)) rule._steps.push_back(ParseStep(step, rule._specificity));
            rules.push_back(std::move(rule));
        }
        if (rules.empty()) Fail("expected a selector before '{'");
        return rules;
    }

    // Cuts the step at its marks: "Button.primary:active" becomes a type, a class and a state. The
    // specificity is added to what the rule's earlier steps have gathered.
    SelectorStep ParseStep(std::string_view text, int& specificity) {
        SelectorStep step;
        std::size_t at = 0;
        while (at < text.size()) {
            const char kind = text[at];
            const bool isMarked = kind == '.' || kind == '#' || kind == ':';
            // Starting behind the mark keeps the search from finding the word's own mark again. An
            // unmarked word can thus only stand at the front.
            const auto end = std::min(text.find_first_of(".#:", at + isMarked), text.size());
            const std::string word(text.substr(at + isMarked, end - at - isMarked));
            // Refuses doubled marks such as "a..b", and signs of CSS selectors that this subset
            // doesn't have, such as '>', rather than taking them as part of a word.
            if (word.empty() || word.find_first_of(">+~*[]()") != word.npos)
                Fail("can't read the selector '" + std::string(text) + "'");
            if (kind == '.')
                step.Classes.push_back(word);
            else if (kind == '#')
                step.Name = word;
            else if (kind != ':')
                step.Type = word;
            else if (word == "active")
                step.IsActive = true;
            else if (word == "disabled")
                step.IsDisabled = true;
            else
                Fail("unknown state ':" + word + "'");
            // The wide gaps let 99 classes or states still lose to one name, and 99 types to one
            // class. "#menu Button.big" gets 10000 + 1 + 100 = 10101.
            specificity += kind == '#' ? 10000 : isMarked ? 100 : 1;
            at = end;
        }
        return step;
    }

    std::string_view _text;
    std::string _source;
    std::size_t _at = 0;
};

std::shared_ptr<StyleSheet> StyleSheet::Parse(std::string_view text, std::string_view source) {
    return StyleSheetParser(text, source).Parse();
}

std::shared_ptr<StyleSheet> StyleSheet::Load(Assets& assets, const std::string& path) {
    return Parse(assets.ReadBytes(path), assets.PathOf(path));
}
