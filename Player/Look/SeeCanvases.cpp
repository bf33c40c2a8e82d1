/*
 * Walks the tree of each root canvas from parent to child and adds a thing for the objects that
 * have a rectangle, plus covers for plain opaque images. Window, alpha and list pass down by
 * value, while one running number in the depth records the drawing order. The reach and drag
 * functions stored in a thing run later: they refer to the live objects and ask the event system
 * anew for the point they get. So they may be called only while those objects exist.
 */
#include "Canvas/Canvas.h"
#include "Canvas/CanvasGroup.h"
#include "Canvas/Canvases.h"
#include "Canvas/Image.h"
#include "Canvas/RectMask.h"
#include "Canvas/ScrollView.h"
#include "Canvas/Selectable.h"
#include "Canvas/TextLabel.h"
#include "Look/Seeing.h"
#include "Runtime/Engine.h"
#include "Widgets/VectaPanel.h"
#include "Widgets/VectaWidget.h"

namespace {

template <class T>
T* ActiveOn(const SceneObject& object) {
    T* component = object.Find<T>();
    return component && component->IsActive() ? component : nullptr;
}

// A panel only passes presses on to its widgets, and a list only scrolls.
bool HandlesPresses(const SceneObject& object) {
    // An active control decides alone: if it isn't interactable, a click handler beside it doesn't
    // count.
    if (const auto* control = ActiveOn<Selectable>(object)) return control->IsInteractable();
    return std::ranges::any_of(object.Components(), [](const auto& owned) {
        Component* component = owned.get();
        if (!component->IsActive() || dynamic_cast<VectaPanel*>(component) || dynamic_cast<ScrollView*>(component)) return false;
        return dynamic_cast<IPointerClickHandler*>(component) || dynamic_cast<IPointerDownHandler*>(component) ||
               dynamic_cast<IDragHandler*>(component);
    });
}

// Joins the active labels with blanks, so "Buy" and "5" give "Buy 5"; ReadableText takes off the
// last blank.
std::string LabelsWithin(const SceneObject& object) {
    std::string all;
    for (const TextLabel* label : object.FindAllBelow<TextLabel>())
        if (label->IsActive()) all += label->Text() + ' ';
    return ReadableText(all);
}

// The object whose graphic would get a press.
const SceneObject* ObjectAt(Engine& engine, Vector2 point) {
    // The cast also gives null when the front layer at the point is something other than a canvas,
    // such as a screen document. A canvas behind that gets no press there.
    const auto* canvas = dynamic_cast<Canvas*>(engine.Get<EventSystem>().LayerAt(point));
    return canvas ? &canvas->GraphicAt(point)->Object() : nullptr;
}

bool IsWithin(const SceneObject* inner, const SceneObject& outer) { return inner && (inner == &outer || inner->IsBelow(outer)); }

// A press on the object or on something below it reaches it exactly, as with the label on a
// button. An object that handles presses needs such a hit. Another one is partly reached if the
// hit is on an object above it, or if there is no interface at the point.
Reach ReachOf(Engine& engine, const SceneObject& object, Vector2 point) {
    // The loop starts at the object itself, so a control that isn't interactable blocks itself and
    // what is below it.
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (const auto* control = ActiveOn<Selectable>(*above); control && !control->IsInteractable()) return Reach::None;
    const SceneObject* hit = ObjectAt(engine, point);
    if (IsWithin(hit, object)) return Reach::Exactly;
    if (HandlesPresses(object)) return Reach::None;
    return (hit ? object.IsBelow(*hit) : !engine.Get<EventSystem>().IsOverInterface(point)) ? Reach::Partly : Reach::None;
}

// Serves one canvas. The layer and sorting order in the depth stay fixed during the walk, and the
// third number grows with each object seen.
class CanvasWalk {
public:
    CanvasWalk(Engine& engine, Sight& sight, const Canvas& canvas)
        : _engine(engine),
          _sight(sight),
          _view(canvas.GetView()),
          _depth(canvas.IsInWorld() ? Thing::Layer::World : Thing::Layer::Screen, canvas.SortingOrder(), 0) {}

    // What an object takes over from those above it.
    struct Surroundings {
        Rect Window;
        float Alpha = 1;
        // The nearest active scroll view above, which a drag must start in to move the object.
        const SceneObject* List = nullptr;
    };

    // The surroundings are a copy, so what a group, mask or list changes here holds for its
    // children and not for its siblings.
    void See(SceneObject& object, Surroundings around) {
        if (const auto* group = ActiveOn<CanvasGroup>(object)) around.Alpha *= group->Alpha();
        if (!object.IsActive() || around.Alpha < FaintestAlpha) return;
        ++std::get<2>(_depth);
        std::optional<std::size_t> index;
        if (const auto* rect = object.Find<RectTransform>()) {
            const Rect area = AreaOf(object, rect->GetRect());
            Add(object, area, around);
            // Add puts the parts of a widget into the sight before the widget itself, so the last
            // thing is the one for this object.
            index = _sight.Things().size() - 1;
            // This comes after Add because a mask clips its children, while its own window is
            // still the one around it.
            if (ActiveOn<RectMask>(object)) around.Window = Intersection(around.Window, area);
            if (ActiveOn<ScrollView>(object)) around.List = &object;
        }
        for (SceneObject* child : object.Children()) See(*child, around);
        // The object gets the depth of its last descendant, so that covers within it don't hide
        // it. With number 5 and children 6 and 7 it ends at 7: a cover at 6 then lies within it,
        // and one at 8 is in front.
        if (index) _sight.SetDrawnAt(*index, _depth);
    }

private:
    void Add(SceneObject& object, const Rect& area, const Surroundings& around) {
        const auto* image = ActiveOn<Image>(object);
        // Without a sprite or material the image fills its whole rectangle. With one it may leave
        // gaps, so it doesn't count as a cover.
        if (image && !image->ActiveSprite() && !image->GetMaterial() && image->Alpha() * around.Alpha >= OpaqueAlpha)
            _sight.AddCover(Intersection(area, around.Window), _depth);

        Thing thing{.Source = Ref(object).Lock(), .Name = object.Name, .IsTouchable = HandlesPresses(object)};
        thing.Area = area;
        thing.Window = around.Window;
        thing.DrawnAt = _depth;
        thing.ReachAt = [&engine = _engine, &object](Vector2 point) { return ReachOf(engine, object, point); };
        if (around.List) {
            thing.MovedBy = Thing::Carrier::List;
            thing.StartsDragAt = [&engine = _engine, list = around.List](Vector2 point) {
                return IsWithin(ObjectAt(engine, point), *list);
            };
        }
        // AddParts copies the thing for the parts and may make the thing itself touchable, so it
        // has to run before the text is chosen and the thing is moved into the sight.
        if (const auto* widget = ActiveOn<VectaWidget>(object); widget && widget->Artboard()) AddParts(*widget, thing);

        const auto* label = ActiveOn<TextLabel>(object);
        if (label && label->Alpha() * around.Alpha >= FaintestAlpha) thing.Text = ReadableText(label->Text());
        thing.IsText = !thing.Text.empty();
        // IsText is set before this, so words borrowed from labels below make a button findable
        // without making it a text.
        if (thing.IsTouchable && !thing.IsText) thing.Text = LabelsWithin(object);
        _sight.Add(std::move(thing));
    }

    // A widget that names no buttons is touched as a whole.
    void AddParts(const VectaWidget& widget, Thing& whole) {
        // The press lands on the panel above the widget, not on the widget. So the test runs the
        // other way round from IsWithin in ReachOf: the widget must be within the object hit, and
        // then the widget itself tells whether the point is on it.
        const auto getsPress = [&engine = _engine, &widget, view = _view](Vector2 point) {
            const SceneObject* hit = ObjectAt(engine, point);
            const bool isOnPanel = hit && hit->Find<VectaPanel>() && IsWithin(&widget.Object(), *hit);
            return isOnPanel && widget.IsHit(point, view) ? Reach::Exactly : Reach::None;
        };
        const auto parts = widget.Artboard()->Parts();
        for (const VectaPart& part : parts) {
            // A part starts as a copy of the whole, which keeps the source, window, depth and
            // list. One that is no button also keeps the reach of the whole.
            Thing thing = whole;
            thing.Name = part.Name;
            thing.Text = ReadableText(part.Text);
            thing.IsText = !thing.Text.empty();
            thing.IsTouchable = part.IsButton;
            thing.Area = AreaOf(widget.Object(), OnWidget(widget, part.Area));
            if (part.IsButton) thing.ReachAt = getsPress;
            _sight.Add(std::move(thing));
        }
        const auto* panel = widget.Object().FindAbove<VectaPanel>();
        const bool takesPresses = panel && panel->IsRaycastTarget() && widget.HitTestBehaviour() != VectaHitTest::None;
        if (whole.IsTouchable || !takesPresses || std::ranges::any_of(parts, &VectaPart::IsButton)) return;
        whole.IsTouchable = true;
        whole.ReachAt = getsPress;
    }

    // An artboard's y grows downwards, its object's upwards.
    static Rect OnWidget(const VectaWidget& widget, const Rect& area) {
        const Rect place = widget.ArtboardRect();
        const Vector2 scale = place.Size() / widget.Artboard()->Size();
        // If an artboard of 200 by 100 fills a place of 400 by 200 at 0, 0, the scale is 2. A part
        // at 10, 20 with size 50 by 30 then gets X 20, Y 200 - 50 * 2 = 100 and size 100 by 60.
        return {place.X + area.X * scale.x, place.Max().y - area.Max().y * scale.y, area.Width * scale.x, area.Height * scale.y};
    }

    // Takes the four corners through the world to the screen, since a turned or tilted object is
    // no upright rectangle there. The result is the rectangle around them.
    Rect AreaOf(const SceneObject& object, const Rect& local) const {
        std::vector<Vector3> corners;
        for (const float x : {local.X, local.Max().x})
            for (const float y : {local.Y, local.Max().y})
                corners.emplace_back(object.GetTransform().ToWorld() * Vector4(x, y, 0, 1));
        return ScreenAreaOf(corners, _view);
    }

    Engine& _engine;
    Sight& _sight;
    View _view;
    Thing::Depth _depth;
};

}  // namespace

void SeeCanvases(Engine& engine, Sight& sight) {
    // The walk goes down through the children by itself, so it starts at root canvases only.
    for (const Canvas* canvas : engine.Get<Canvases>().All())
        if (canvas->IsRoot()) CanvasWalk(engine, sight, *canvas).See(canvas->Object(), {.Window = sight.Screen()});
}
