/*
 * Keeps the tree of elements and records what each change makes stale, while the styling, layout
 * and painting are left to later passes. Marks climb from the changed element to its ancestors, so
 * that a pass from the root can find the work. Geometry is computed on demand from the stored
 * layout and resolved style. Entering or leaving a panel updates the whole subtree before any
 * handler hears of it, and an event's path is fixed before it is sent, so handlers may rearrange
 * the tree.
 */
#include "Elements/Element.h"

#include "Elements/ElementTypes.h"
#include "Elements/Panel.h"
#include "Elements/ScheduledItem.h"
#include "Elements/StyleSheet.h"
#include "Tasks/Guarded.h"

#include <algorithm>
#include <cmath>

#include <boost/container/small_vector.hpp>
#include <glm/trigonometric.hpp>

ElementOwner::ElementOwner(const Element& owner) {
    // All owners made from one element share this cell. The destructor nulls it, which tells them
    // of the element's end without their keeping it alive.
    if (!owner._self) owner._self = std::make_shared<Element*>(const_cast<Element*>(&owner));
    _element = owner._self;
}

Element::~Element() {
    if (_self) *_self = nullptr;
    // A child may outlive its parent if someone else holds it, and must not climb to a dead one.
    for (const auto& child : _children) child->_parent = nullptr;
}

std::string_view Element::TypeName() const {
    // Don't call this from a constructor: typeid would give the class under construction, and that
    // name would be cached.
    if (_typeName.empty()) _typeName = ElementTypes::NameOf(typeid(*this));
    return _typeName;
}

void Element::SetName(std::string name) {
    if (_name == name) return;
    // Both the old and the new name are reported, as rules for descendants may hang on either.
    SelectionChanged("#" + _name);
    _name = std::move(name);
    SelectionChanged("#" + _name);
}

bool Element::HasClass(std::string_view name) const { return std::ranges::find(_classes, name) != _classes.end(); }

void Element::EnableClass(std::string_view name, bool isOn) {
    const auto found = std::ranges::find(_classes, name);
    // Leaving when nothing would change also keeps the list free of duplicates.
    if (name.empty() || isOn == (found != _classes.end())) return;
    if (isOn)
        _classes.emplace_back(name);
    else
        _classes.erase(found);
    SelectionChanged(name);
}

// A class, a name or a state came or went.
void Element::SelectionChanged(std::string_view word) {
    // Only a word that rules for descendants use costs a restyling of the whole subtree. Without a
    // panel the smaller work is enough, since entering one asks for Tree anyway.
    StylingChanged(_panel && _panel->AffectsDescendants(word) ? StylingWork::Tree : StylingWork::Rules);
}

void Element::StylingChanged(StylingWork work) {
    // The greater work wins, so a small change never cancels a pending larger one. The climb stops
    // at the first marked ancestor, which relies on everything above a marked element being marked
    // too.
    _styling.Work = std::max(_styling.Work, work);
    for (Element* above = _parent; above && !above->_styling.HasWorkBelow; above = above->_parent)
        above->_styling.HasWorkBelow = true;
}

void Element::LayoutChanged() {
    for (Element* element = this; element; element = element->_parent) element->_layout.Invalidate();
}

void Element::PaintChanged() {
    _paint.IsDirty = true;
    PlacementChanged();
}

bool Element::SetAttribute(std::string_view name, const std::string& value) {
    if (name == "name")
        SetName(value);
    else if (name == "picking")
        SetPicking(value == "ignore" ? PickingMode::Ignore : PickingMode::Position);
    else if (name == "enabled")
        SetEnabled(value != "false");
    else
        return false;
    return true;
}

void Element::Insert(std::size_t index, std::shared_ptr<Element> child) {
    // A cycle would make every climb through the parents endless.
    if (IsWithin(*child)) throw std::invalid_argument("an element can't hold itself");
    // The index counts the children before the move. Moving A to 2 in A, B, C takes it out first,
    // so 1 is the right place: B, A, C.
    if (child->_parent == this && std::ranges::find(_children, child) - _children.begin() < std::ptrdiff_t(index)) --index;
    child->RemoveFromParent();
    if (child->_parent || IsWithin(*child)) return;  // a handler of its leaving put it elsewhere
    child->_parent = this;
    // Handlers may have shortened the list in the meantime, hence the limit.
    _children.insert(_children.begin() + std::ptrdiff_t(std::min(index, _children.size())), child);
    // Needs the parent to be set, because the marks climb through it.
    child->StylingChanged(StylingWork::Tree);
    LayoutChanged();
    PlacementChanged(true);
    if (_panel) child->EnterPanel(*_panel);
}

void Element::RemoveFromParent() {
    if (!_parent) return;
    // The parent's list may hold the last reference, and the element is still used after the
    // erasure.
    const auto self = shared_from_this();
    Element& parent = *_parent;
    std::erase(parent._children, self);
    _parent = nullptr;
    parent.LayoutChanged();
    parent.PlacementChanged(true);
    if (_panel) LeavePanel();
}

void Element::Clear() {
    // Handlers of those that leave may add new ones, which stay.
    const auto children = Content()._children;
    // The parent is checked again because a handler may already have moved a later child
    // elsewhere.
    for (const auto& child : children)
        if (child->_parent == &Content()) child->RemoveFromParent();
}

bool Element::IsWithin(const Element& other) const {
    for (const Element* element = this; element; element = element->_parent)
        if (element == &other) return true;
    return false;
}

// Those that listen are told once everyone has come or gone, so that their handlers may rearrange all.
void Element::EnterPanel(Panel& panel) {
    std::vector<std::shared_ptr<Element>> listeners;
    SetPanel(&panel, listeners);
    // An earlier handler may have taken the element off this panel again; then it gets no event.
    for (const auto& element : listeners)
        if (element->_panel == &panel) element->Send(AttachedEvent());
}

void Element::LeavePanel() {
    // Kept because SetPanel clears _panel, while the pointers still have to drop what was
    // detached.
    Panel& panel = *_panel;
    std::vector<std::shared_ptr<Element>> listeners;
    SetPanel(nullptr, listeners);
    panel.Pointers().DropDetached();
    for (const auto& element : listeners)
        if (!element->_panel) element->Send(DetachedEvent());
}

void Element::SetPanel(Panel* panel, std::vector<std::shared_ptr<Element>>& listeners) {
    _panel = panel;
    // Styles resolved elsewhere don't count here, so everything is matched anew.
    _styling.Work = StylingWork::Tree;
    if (panel) {
        for (const auto& sheet : _styling.Sheets) panel->RegisterSheet(sheet);
        for (const auto& item : _scheduled) panel->Schedule(item);
    } else {
        _styling.Transitions.StopAll();
        _styling.IsStyled = _styling.IsShown = _styling.IsMoving = false;
        _layout = {};
        _isActive = false;
    }
    // Children go before their parent into the list, so their handlers are told first.
    for (const auto& child : _children) child->SetPanel(panel, listeners);
    if (!_handlers.empty()) listeners.push_back(shared_from_this());
}

void Element::SetInline(StyleProperty property, StyleValue value) {
    auto& own = _styling.Inline;
    const auto found = std::ranges::find(own, property, &StyleDeclaration::Property);
    // Each property has at most one inline declaration. Setting an equal value again causes no
    // work.
    if (found == own.end())
        own.push_back({property, std::move(value)});
    else if (found->Value == value)
        return;
    else
        found->Value = std::move(value);
    StylingChanged(StylingWork::Values);
}

void Element::ClearInline(StyleProperty property) {
    if (std::erase_if(_styling.Inline, [property](const auto& one) { return one.Property == property; }))
        StylingChanged(StylingWork::Values);
}

const StyleValue* Element::FindInline(StyleProperty property) const {
    const auto found = std::ranges::find(_styling.Inline, property, &StyleDeclaration::Property);
    return found == _styling.Inline.end() ? nullptr : &found->Value;
}

void Element::AddSheet(std::shared_ptr<const StyleSheet> sheet) {
    if (_panel) _panel->RegisterSheet(sheet);
    _styling.Sheets.push_back(std::move(sheet));
    StylingChanged(StylingWork::Tree);
}

void Element::SetSheets(std::vector<std::shared_ptr<const StyleSheet>> sheets) {
    // Compares pointers, not contents: a sheet parsed anew from the same text counts as another.
    if (_styling.Sheets == sheets) return;
    _styling.Sheets.clear();
    for (auto& sheet : sheets) AddSheet(std::move(sheet));
}

void Element::SetEnabled(bool isEnabled) {
    if (std::exchange(_isEnabled, isEnabled) != isEnabled) StylingChanged(StylingWork::Tree);
}

bool Element::IsEnabled() const {
    for (const Element* element = this; element; element = element->_parent)
        if (!element->_isEnabled) return false;
    return true;
}

Rect Element::Bounds() const { return IsShown() ? _layout.Bounds : Rect(); }

Rect Element::ContentBounds() const {
    const Style& style = Resolved();
    const float whole = std::max(_layout.PlacedParent.x, 0.0f);  // all percentages of padding count from the parent's width
    const Vector2 start(style.BorderLeft + style.PaddingLeft.Of(whole), style.BorderTop + style.PaddingTop.Of(whole));
    const Vector2 end(style.BorderRight + style.PaddingRight.Of(whole), style.BorderBottom + style.PaddingBottom.Of(whole));
    // The end never lies before the start: a box 20 wide with 15 of padding on either side gives a
    // width of 0, not -10.
    return Rect::Between(start, glm::max(start, Bounds().Size() - end));
}

ElementTransform Element::LocalTransform() const {
    const Style& style = Resolved();
    const Vector2 size = _layout.Bounds.Size();
    const auto of = [size](const StylePoint& point) { return Vector2(point.X.Of(size.x), point.Y.Of(size.y)); };
    const Vector2 place = _layout.Bounds.Min() + of(style.Translate);
    // The common case needs no trigonometry.
    if (style.Scale == Vector2(1) && style.Rotate == 0) return {.Origin = place};
    const float angle = glm::radians(style.Rotate), sine = std::sin(angle), cosine = std::cos(angle);
    ElementTransform turned{Vector2(cosine, sine) * style.Scale.x, Vector2(-sine, cosine) * style.Scale.y};
    const Vector2 pivot = of(style.TransformOrigin);
    // Keeps the pivot in place. A box of 100 x 40 at (0, 0), scaled by 2 around (50, 20), gets the
    // origin (-50, -20), so its middle stays at (50, 20).
    turned.Origin = place + pivot - turned * pivot;
    return turned;
}

ElementTransform Element::WorldTransform() const {
    auto transform = LocalTransform();
    // Each ancestor goes on the left, as its transform applies after those below it.
    for (const Element* above = _parent; above; above = above->_parent) transform = above->LocalTransform() * transform;
    return transform;
}

Rect Element::WorldBounds() const {
    return IsShown() ? WorldTransform().Around({0, 0, _layout.Bounds.Width, _layout.Bounds.Height}) : Rect();
}

Vector2 Element::FromWorld(Vector2 point) const {
    const auto transform = WorldTransform();
    // A scale of 0 flattens the element and leaves nothing to invert.
    return transform.Determinant() == 0 ? Vector2(0) : transform.Inverse() * point;
}

void Element::CapturePointer(int pointer) {
    if (_panel) _panel->Pointers().Capture(*this, pointer);
}
void Element::ReleasePointer(int pointer) {
    if (_panel) _panel->Pointers().Release(*this, pointer);
}
bool Element::HasPointer(int pointer) const { return _panel && _panel->Pointers().HasCaptured(*this, pointer); }

void Element::Restyled(StyleEffect effect) {
    // A text effect changes both size and looks, so it counts in both tests. PaintChanged already
    // includes the placement.
    if (Has(effect, StyleEffect::Layout) || Has(effect, StyleEffect::Text)) LayoutChanged();
    if (Has(effect, StyleEffect::Paint) || Has(effect, StyleEffect::Text))
        PaintChanged();
    else if (effect != StyleEffect::Nothing)
        PlacementChanged();
}

void Element::PlacementChanged(bool isRearranged) {
    for (Element* element = this; element; element = element->_parent) {
        element->_paint.IsChanged = true;
        // Once set, the mark survives later calls that rearrange nothing.
        element->_paint.IsRearranged |= isRearranged;
    }
}

ElementSubscription Element::AddHandler(ElementHandler handler) {
    // Dead handlers are swept out only here; until then Run skips them.
    std::erase_if(_handlers, [](const auto& one) { return one->IsRemoved || !one->Owner.IsAlive(); });
    return ElementSubscription(_handlers.emplace_back(std::make_shared<ElementHandler>(std::move(handler))));
}

void Element::Run(ElementEvent& event, EventWay way) {
    boost::container::small_vector<std::shared_ptr<ElementHandler>, 4> due;  // a handler may add and remove others
    // The event's type must match exactly, so a handler for a base class isn't called.
    for (const auto& handler : _handlers)
        if (handler->Way == way && handler->Event == typeid(event)) due.push_back(handler);
    event.Current = this;
    // Checked again right before each call, since an earlier handler may have removed this one or
    // destroyed its owner.
    for (const auto& handler : due)
        if (!handler->IsRemoved && handler->Owner.IsAlive())
            Guarded([&] { handler->Run(event); }, "A listener of", typeid(event));
}

void Element::Send(ElementEvent& event) {
    event.Target = this;
    boost::container::small_vector<std::shared_ptr<Element>, 16> path;  // from the target up; keeps everyone until the end
    // An event that doesn't travel has a path of one, yet its target still runs both kinds of
    // handlers.
    for (Element* element = this; element; element = event.Travels() ? element->_parent : nullptr)
        path.push_back(element->shared_from_this());
    // For a button in a row in a root: root, row, button, then button, row, root. Stopping takes
    // effect between elements; the other handlers of the current one still run.
    for (auto element = path.rbegin(); element != path.rend() && !event.IsStopped; ++element)
        (*element)->Run(event, EventWay::TrickleDown);
    for (auto element = path.begin(); element != path.end() && !event.IsStopped; ++element)
        (*element)->Run(event, EventWay::Bubble);
}

std::shared_ptr<ScheduledItem> Element::Schedule(const ElementOwner& owner, std::function<void()> run) {
    // No reference is kept here, so the caller must hold the item until it waits to run.
    return std::make_shared<ScheduledItem>(*this, owner, std::move(run));
}
