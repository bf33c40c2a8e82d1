/*
 * Walks the tree from the top and brings stale styles up to date, skipping branches without work.
 * Parents come first, because children inherit from a parent's shown style, including values in
 * mid-transition. Each element gets its rules if they need finding, then a freshly computed style;
 * its differences from the last wanted one start or stop transitions and tell the element what to
 * redo. Run only adds to Moving, so emptying it is up to the caller.
 */
#include "Elements/StylePass.h"

#include "Elements/Element.h"
#include "Elements/StyleSheet.h"

#include <algorithm>

namespace {

const Style& PlainStyle() {
    static const Style plain;
    return plain;
}

}  // namespace

void StylePass::Run(Element& top, double now) {
    _now = now;
    _sheets.clear();
    Visit(top, {PlainStyle(), true, StylingWork::None});
}

void StylePass::Visit(Element& element, const Above& above) {
    auto& styling = element._styling;
    // The work levels are ranked, so the greater of the element's own and its parent's covers
    // both.
    const auto work = std::max(styling.Work, above.Work);
    if (work == StylingWork::None && !styling.HasWorkBelow) return;

    // The sheets form a stack that is cut back after the children. An element without work of its
    // own still pushes its sheets, since descendants that have work need them.
    const auto outerSheets = _sheets.size();
    for (const auto& sheet : styling.Sheets) _sheets.push_back(sheet.get());
    const auto workBelow = work == StylingWork::None ? StylingWork::None : Resolve(element, above, work);
    styling.Work = StylingWork::None;
    styling.HasWorkBelow = false;
    for (const auto& child : element._children) Visit(*child, {styling.Shown, styling.IsShown, workBelow});
    _sheets.resize(outerSheets);
}

StylingWork StylePass::Resolve(Element& element, const Above& above, StylingWork work) {
    auto& styling = element._styling;
    if (work >= StylingWork::Rules) FindRules(element);
    const Style& wanted = Compute(element, above.Look);

    const bool wasShown = std::exchange(styling.IsShown, above.IsShown && wanted.Display != DisplayStyle::None);
    // A transition needs a visible look to start from, so first styling, appearing and vanishing
    // all take effect at once.
    const bool mayMove = styling.IsStyled && wasShown && styling.IsShown;
    // Variables are compared by pointer, which works because Compute keeps the old object when the
    // values are equal.
    bool affectsDescendants = wasShown != styling.IsShown || wanted.Variables != styling.Wanted.Variables;
    auto effect = StyleEffect::Nothing;
    bool beganMoving = false;
    for (int i = 0; i < StylePropertyCount; ++i) {
        const StyleProperty property{std::uint8_t(i)};
        const auto& info = InfoOf(property);
        // An unchanged property leaves its running transition alone, unless the new style cuts
        // that off.
        if (info.IsSame(wanted, styling.Wanted) && !styling.Transitions.IsCutOff(property, wanted)) continue;
        if (mayMove && styling.Transitions.Start(property, wanted, info.Read(styling.Shown), info.Read(wanted), _now))
            beganMoving = true;
        else
            styling.Transitions.Stop(property);
        effect = effect | info.Effect;
        affectsDescendants |= info.IsInherited;
    }
    if (!styling.IsStyled) effect = StyleEffect::Paint | StyleEffect::Layout | StyleEffect::Text;
    if (!styling.IsShown) styling.Transitions.StopAll();
    if (wasShown && !styling.IsShown) element._layout = {};
    styling.IsStyled = true;
    styling.Wanted = wanted;
    styling.Shown = styling.Wanted;
    // Only the shown copy gets the moving values. Wanted keeps the targets, so the next comparison
    // isn't misled by a value in mid-flight.
    styling.Transitions.Write(styling.Shown);
    // The flag keeps an element that is already moving from being listed twice.
    if (beganMoving && !std::exchange(styling.IsMoving, true)) Moving.push_back(element.shared_from_this());
    element.Restyled(effect);

    // Tree work goes down undiminished. Otherwise children needn't find their rules again on this
    // element's account, only recompute values if something they inherit or their being shown has
    // changed.
    if (work == StylingWork::Tree) return StylingWork::Tree;
    return affectsDescendants ? StylingWork::Values : StylingWork::None;
}

void StylePass::FindRules(Element& element) {
    auto& rules = element._styling.Rules;
    rules.clear();
    // Outer sheets come first, so among equally specific rules the one from an inner sheet ends up
    // later and wins.
    for (const auto* sheet : _sheets) sheet->Collect(element, rules);
    // An insertion sort: it is stable, and unlike std::stable_sort it needs no buffer.
    for (auto rule = rules.begin(); rule != rules.end(); ++rule)
        std::rotate(std::ranges::upper_bound(rules.begin(), rule, (*rule)->Specificity(), {}, &StyleRule::Specificity), rule,
                    rule + 1);
}

const Style& StylePass::Compute(const Element& element, const Style& above) {
    const auto& styling = element._styling;
    Style& style = _computed = PlainStyle();
    for (int i = 0; i < StylePropertyCount; ++i)
        if (const auto& info = InfoOf(StyleProperty{std::uint8_t(i)}); info.IsInherited) info.Copy(style, above);

    style.Variables = above.Variables;
    std::shared_ptr<StyleVariables> own;
    for (const auto* rule : styling.Rules) {
        for (const auto& [name, value] : rule->Variables()) {
            // Copied at the first definition; an element that defines nothing shares its parent's
            // object.
            if (!own)
                own = above.Variables ? std::make_shared<StyleVariables>(*above.Variables) : std::make_shared<StyleVariables>();
            own->Values.insert_or_assign(name, value);
        }
    }
    if (own) {
        // The same object as before spares everything below the work.
        const auto& before = styling.Wanted.Variables;
        if (before && before->Values == own->Values)
            style.Variables = before;
        else
            style.Variables = std::move(own);
    }

    // This needs a second loop: a declaration may use a variable that a later rule defines. Inline
    // values are written last and so override the rules.
    for (const auto* rule : styling.Rules)
        for (const auto& [property, value] : rule->Declarations(style.Variables)) InfoOf(property).Write(style, value);
    for (const auto& [property, value] : styling.Inline) InfoOf(property).Write(style, value);
    return style;
}
