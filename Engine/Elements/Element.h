// A node of a retained interface: a box with children, classes, inline styles, handlers and scheduled work.
//
// Elements are held by shared pointers; a parent holds its children. Their bounds and resolved style are those of the panel's
// last update.
#pragma once
#include "Elements/ElementEvent.h"
#include "Elements/ElementLayout.h"
#include "Elements/ElementPaint.h"
#include "Elements/ElementStyling.h"
#include "Elements/ElementTransform.h"

#include <any>
#include <map>
#include <string>
#include <string_view>

class ElementPainter;
class Panel;
class ScheduledItem;

enum class PickingMode : std::uint8_t { Position, Ignore };  // the children of an ignored element can still be hit

class Element : public std::enable_shared_from_this<Element> {
public:
    Element() = default;
    Element(const Element&) = delete;
    virtual ~Element();

    const std::string& Name() const { return _name; }
    void SetName(std::string name);
    std::string_view TypeName() const;  // as documents and sheets write it

    const std::vector<std::string>& Classes() const { return _classes; }
    bool HasClass(std::string_view name) const;
    void AddClass(std::string_view name) { EnableClass(name, true); }
    void RemoveClass(std::string_view name) { EnableClass(name, false); }
    void EnableClass(std::string_view name, bool isOn);

    // Applies an XML attribute, after construction. Returns false for an unknown attribute.
    virtual bool SetAttribute(std::string_view name, const std::string& value);

    // Children. A custom element may keep those that others add in an inner container.
    virtual Element& Content() { return *this; }
    template <class T>
    T& Add(std::shared_ptr<T> child) {
        T& added = *child;
        Content().Insert(Content()._children.size(), std::move(child));
        return added;
    }
    template <class T = Element, class... Arguments>
    std::shared_ptr<T> AddNew(Arguments&&... arguments) {
        auto child = std::make_shared<T>(std::forward<Arguments>(arguments)...);
        Add(child);
        return child;
    }
    void Clear();
    void RemoveFromParent();
    std::size_t ChildCount() const { return const_cast<Element*>(this)->Content()._children.size(); }
    std::shared_ptr<Element> ChildAt(std::size_t index) const {
        return const_cast<Element*>(this)->Content()._children.at(index);
    }

    // The tree as it is, inner containers included.
    void Insert(std::size_t index, std::shared_ptr<Element> child);
    const std::vector<std::shared_ptr<Element>>& InnerChildren() const { return _children; }
    Element* Parent() const { return _parent; }
    bool IsWithin(const Element& other) const;  // true for the element itself too
    Panel* GetPanel() const { return _panel; }

    // The first descendant of a type (subclasses count), by name if one is given, searched depth first.
    template <class T = Element>
    std::shared_ptr<T> Find(std::string_view name = {}) const {
        return FindIf<T>([&](const Element& element) { return name.empty() || element._name == name; });
    }
    template <class T = Element>
    std::shared_ptr<T> FindByClass(std::string_view className) const {
        return FindIf<T>([&](const Element& element) { return element.HasClass(className); });
    }

    // Inline styles, which win over every sheet until they are cleared.
    template <auto Member>
    void Set(const TypeOfProperty<Member>& value) {
        SetInline(PropertyOf<Member>(), StyleValue(std::in_place_type<TypeOfProperty<Member>>, value));
    }
    template <auto Member>
    void Clear() {
        ClearInline(PropertyOf<Member>());
    }
    template <auto Member>
    std::optional<TypeOfProperty<Member>> Inline() const {
        const auto* value = FindInline(PropertyOf<Member>());
        return value ? std::optional(std::get<TypeOfProperty<Member>>(*value)) : std::nullopt;
    }
    void SetInline(StyleProperty property, StyleValue value);
    void ClearInline(StyleProperty property);
    const StyleValue* FindInline(StyleProperty property) const;
    void SetDisplayed(bool isDisplayed) { Set<&Style::Display>(isDisplayed ? DisplayStyle::Flex : DisplayStyle::None); }

    const Style& Resolved() const { return _styling.Shown; }
    bool IsShown() const { return _styling.IsShown; }  // on a panel, and neither it nor an ancestor has display none
    // For this element and all below it.
    void AddSheet(std::shared_ptr<const StyleSheet> sheet);
    void SetSheets(std::vector<std::shared_ptr<const StyleSheet>> sheets);

    // A disabled element disables all below it.
    void SetEnabled(bool isEnabled);
    bool IsEnabled() const;
    bool IsActive() const { return _isActive; }  // a pointer holds it down
    PickingMode Picking() const { return _picking; }
    void SetPicking(PickingMode mode) { _picking = mode; }

    // All bounds are empty before the first layout, and while the element isn't shown.
    Rect Bounds() const;                      // within the parent, before any transform
    Rect ContentBounds() const;               // inside border and padding, from the element's own top left
    Rect WorldBounds() const;                 // on the panel
    ElementTransform WorldTransform() const;  // from the element's own top left to the panel
    Vector2 FromWorld(Vector2 point) const;   // back to the element's own top left

    template <class Event>
    ElementSubscription On(const ElementOwner& owner, std::function<void(Event&)> run, EventWay way = EventWay::Bubble) {
        return AddHandler(
            {typeid(Event), way, owner, [run = std::move(run)](ElementEvent& event) { run(static_cast<Event&>(event)); }});
    }
    ElementSubscription OnClick(const ElementOwner& owner, std::function<void()> run) {
        return On<ClickEvent>(owner, [run = std::move(run)](ClickEvent&) { run(); });
    }
    template <class Event>
    bool HasHandler() const {
        return std::ranges::any_of(_handlers, [](const auto& one) { return one->Event == typeid(Event) && !one->IsRemoved; });
    }
    void Send(ElementEvent& event);
    void Send(ElementEvent&& event) { Send(event); }

    // All further events of a pressed pointer come here, until its release.
    void CapturePointer(int pointer);
    void ReleasePointer(int pointer);
    bool HasPointer(int pointer) const;

    // A callback for a later update of the panel. It doesn't run until Once or EveryPass is called on the item.
    std::shared_ptr<ScheduledItem> Schedule(const ElementOwner& owner, std::function<void()> run);

    std::any UserData;

protected:
    // The size of the element's own content, such as a text; none for a plain container.
    virtual std::optional<Vector2> Measure(float maxWidth) { return (void)maxWidth, std::nullopt; }
    // The least width in which that content is whole: for a text, its longest word.
    virtual float MinContentWidth() const { return 0; }
    // The distance from the top of that content to its first baseline, as last measured.
    virtual std::optional<float> Baseline() const { return {}; }
    virtual void Paint(ElementPainter& painter) { (void)painter; }
    void LayoutChanged();  // call when Measure would give another result
    void PaintChanged();

private:
    friend class ElementOwner;
    friend class ElementPicker;
    friend class FlexLayout;
    friend class DocumentPainter;
    friend class Panel;
    friend class PanelPointers;
    friend class ScheduledItem;
    friend class StylePass;

    template <class T, class Test>
    std::shared_ptr<T> FindIf(const Test& test) const {
        for (const auto& child : _children) {
            if (auto wanted = std::dynamic_pointer_cast<T>(child); wanted && test(*wanted)) return wanted;
            if (auto below = child->FindIf<T>(test)) return below;
        }
        return nullptr;
    }
    ElementSubscription AddHandler(ElementHandler handler);
    void Run(ElementEvent& event, EventWay way);
    ElementTransform LocalTransform() const;  // into the parent
    void Restyled(StyleEffect effect);
    void PlacementChanged(bool isRearranged = false);
    void StylingChanged(StylingWork work);
    void SelectionChanged(std::string_view word);
    void EnterPanel(Panel& panel);
    void LeavePanel();
    void SetPanel(Panel* panel, std::vector<std::shared_ptr<Element>>& listeners);

    std::string _name;
    mutable std::string_view _typeName;
    std::vector<std::string> _classes;
    Element* _parent = nullptr;
    Panel* _panel = nullptr;
    std::vector<std::shared_ptr<Element>> _children;
    std::vector<std::shared_ptr<ElementHandler>> _handlers;
    std::vector<std::shared_ptr<ScheduledItem>> _scheduled;  // those that wait to run
    mutable std::shared_ptr<Element*> _self;                 // set to null on destruction, for ElementOwner

    ElementStyling _styling;
    ElementLayout _layout;
    ElementPaint _paint;
    PickingMode _picking = PickingMode::Position;
    bool _isEnabled = true, _isActive = false;
};
