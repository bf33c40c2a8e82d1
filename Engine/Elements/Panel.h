// A surface with a tree of elements on it. Once a frame, Update brings styles, layout and transitions up to date.
//
//     panel.SetSize({400, 800}, 2);
//     auto title = panel.Top().AddNew<LabelElement>("Hola");
//     panel.Update(clocks.Real());
#pragma once
#include "Elements/Element.h"
#include "Elements/PanelPointers.h"
#include "Elements/StylePass.h"

class TextEngine;

class Panel {
public:
    explicit Panel(TextEngine& text);
    ~Panel();
    Panel(const Panel&) = delete;

    Element& Top() { return *_top; }
    TextEngine& Text() const { return _text; }
    PanelPointers& Pointers() { return _pointers; }

    void SetSize(Vector2 units, float pixelsPerUnit);
    Vector2 Size() const { return _size; }
    float PixelsPerUnit() const { return _pixelsPerUnit; }
    // What the device covers at a screen's edges, as with a camera: left, top, right and bottom.
    void SetCoveredEdges(Vector4 units) { _coveredEdges = units; }
    Vector4 CoveredEdges() const { return _coveredEdges; }
    Rect SafeArea() const;               // the rest
    double Now() const { return _now; }  // real time of the last update

    // Scheduled work of earlier frames, transitions and their ends, styles, layout and its events, in this order.
    void Update(double realTime);
    long LayoutPasses() const { return _layoutPasses; }  // so far

    // The focused element receives the back key as a BackEvent.
    void Focus(const std::shared_ptr<Element>& element) { _focused = element; }
    bool SendBack();

private:
    friend class Element;
    friend class ScheduledItem;

    void Schedule(const std::shared_ptr<ScheduledItem>& item);
    void Enqueue(const std::shared_ptr<ScheduledItem>& item);
    void RegisterSheet(std::shared_ptr<const StyleSheet> sheet);
    bool AffectsDescendants(std::string_view word) const;

    void RunScheduled();
    void AdvanceTransitions();
    void SendGeometryEvents(std::vector<std::shared_ptr<Element>> moved);

    TextEngine& _text;
    std::shared_ptr<Element> _top = std::make_shared<Element>();
    PanelPointers _pointers{*_top};
    StylePass _styles;  // kept, so that moving something allocates nothing
    Vector2 _size{0, 0};
    Vector4 _coveredEdges{0};
    float _pixelsPerUnit = 1;
    double _now = 0;
    long _pass = 0, _layoutPasses = 0;
    std::vector<std::shared_ptr<ScheduledItem>> _scheduled;
    std::vector<std::shared_ptr<Element>> _moving;           // with transitions under way
    std::vector<std::shared_ptr<Element>> _advancing;        // takes turns with _moving, so that neither allocates
    std::vector<std::shared_ptr<const StyleSheet>> _sheets;  // every one that was ever in use here
    std::weak_ptr<Element> _focused;
};
