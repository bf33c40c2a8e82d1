/*
 * Walks the element trees of the active documents and adds their things and covers to the sight.
 * Documents in the world are walked as they are found; those on the screen are gathered first and
 * then walked in the panel's order from back to front. Each public See sets the depth and the
 * place in the world before the private one descends, because the adding and the measuring depend
 * on them. The functions stored in things refer to live elements and pick anew for each point.
 */
#include "Display/Camera.h"
#include "Elements/Documents.h"
#include "Elements/ElementPicker.h"
#include "Elements/ScreenDocument.h"
#include "Elements/ScrollViewElement.h"
#include "Elements/WorldDocument.h"
#include "Look/SceneSearch.h"
#include "Look/Seeing.h"
#include "UI/Components/AnimatedTitle.h"
#include "UI/Dialogue/HintableText.h"
#include "UI/Markers/AbstractPoiView.h"

namespace {

// An element of this class takes what is dragged onto it, though it has no handler.
constexpr std::string_view DropTargetClass = "drop-target";

bool IsHintedWord(const Element& element) { return dynamic_cast<const HintableText*>(&element) != nullptr; }

// True for the direct parent of hinted words or of a cluster. Such a line gives its text as a
// whole, not word by word.
bool IsHintedLine(const Element& element) {
    return std::ranges::any_of(element.InnerChildren(),
                               [](const auto& child) { return child->HasClass("dialogue-cluster") || IsHintedWord(*child); });
}

// The order of the tests matters. A disabled element is out first, a hinted word counts by its
// hint alone, and its direct children don't count even with handlers of their own, so that the
// word stays one thing.
bool Listens(const Element& element) {
    if (!element.IsEnabled() || dynamic_cast<const ScrollViewElement*>(&element)) return false;
    if (const auto* word = dynamic_cast<const HintableText*>(&element)) return word->HasHint();
    if (element.Parent() && IsHintedWord(*element.Parent())) return false;
    if (element.HasClass(DropTargetClass) || dynamic_cast<const ButtonElement*>(&element)) return true;
    // One that can't be hit only overhears what goes to its children.
    return element.Picking() == PickingMode::Position &&
           (element.HasHandler<ClickEvent>() || element.HasHandler<PointerDownEvent>() || element.HasHandler<PointerUpEvent>());
}

bool IsReadable(const Element& element) {
    return element.Resolved().Visibility == VisibilityStyle::Visible && element.Resolved().Opacity >= FaintestAlpha;
}

// The words of a hinted line bring their own blanks; other texts get one between them.
void AppendTexts(const Element& element, bool isInLine, std::string& all) {
    if (!element.IsShown() || !IsReadable(element)) return;
    // Outside a line "Score" and "10" become "Score 10". Within one "Hal" and "lo" become "Hallo".
    if (!isInLine && !all.empty() && all.back() != ' ') all += ' ';
    if (const auto* text = dynamic_cast<const TextElement*>(&element)) all += text->Text();
    for (const auto& child : element.InnerChildren()) AppendTexts(*child, isInLine || IsHintedLine(element), all);
}

std::string TextsWithin(const Element& element) {
    std::string all;
    AppendTexts(element, false, all);
    return ReadableText(all);
}

// The button of an answer goes by the words beside it.
const Element& CaptionOf(const Element& element) { return element.HasClass(AnswerButtonClass) ? *element.Parent() : element; }

std::string NameOf(const Element& element) {
    if (!element.Name().empty()) return element.Name();
    // This goes before the first class, so that an unnamed answer button has the same name
    // whatever other classes it has.
    if (element.HasClass(AnswerButtonClass)) return std::string(AnswerButtonClass);
    return element.Classes().empty() ? std::string(element.TypeName()) : element.Classes().front();
}

// The element that would get a press, as the event system and the screen's panel find it.
std::shared_ptr<Element> ElementAt(Engine& engine, Vector2 point) {
    // Gives null also where a canvas is the front layer, so callers that get null must still ask
    // whether the point is over the interface.
    if (!dynamic_cast<ScreenDocument*>(engine.Get<EventSystem>().LayerAt(point))) return nullptr;
    auto& documents = engine.Get<Documents>();
    return PickElement(documents.Screen().Top(), documents.ToPanel(point));
}

Reach ReachOf(Engine& engine, const Element& element, Vector2 point) {
    if (!element.IsEnabled()) return Reach::None;
    const auto hit = ElementAt(engine, point);
    // A drop target listens but needs no press of its own, so it is judged like an element that
    // doesn't listen.
    const bool needsHit = Listens(element) && !element.HasClass(DropTargetClass);
    if (!hit) return needsHit || engine.Get<EventSystem>().IsOverInterface(point) ? Reach::None : Reach::Partly;
    // The hit is outside the element. That still reaches one that needs no press if it lies within
    // what was hit, such as a label that can't be picked on a panel.
    if (!hit->IsWithin(element)) return !needsHit && element.IsWithin(*hit) ? Reach::Partly : Reach::None;
    if (hit.get() == &element) return needsHit ? Reach::Exactly : Reach::Partly;
    // A press on a child of a button or hinted word counts as one on the whole.
    if (dynamic_cast<const ButtonElement*>(&element) || IsHintedWord(element)) return Reach::Exactly;
    // The hit is on a child here. An element without a need for presses is reached exactly if that
    // child listens, as with a plain row around a button; one with its own handler is reached
    // partly.
    return !needsHit && Listens(*hit) ? Reach::Exactly : Reach::Partly;
}

// One walk serves all documents, so its depth, place and marker flag hold what the current
// document needs.
class DocumentWalk {
public:
    DocumentWalk(Engine& engine, Sight& sight) : _engine(engine), _sight(sight) {}

    void See(ScreenDocument& document) {
        // The running number goes on from the document before, so of two with the same sorting
        // order the later one counts as in front.
        _depth = {Thing::Layer::Screen, document.SortingOrder(), std::get<2>(_depth)};
        // AreaOf would otherwise give the place of a world document walked earlier to the elements
        // of this one.
        _placeInWorld.reset();
        const auto* marker = document.Object().Find<AbstractPoiView>();
        _isMarker = marker != nullptr;
        const Element& root = document.Root();
        if (marker && marker->IsLeaving() && !root.HasClass("marker-root--faded")) {
            const Rect area = AreaOf(root);
            // One pixel at the top left corner of the root stands for the whole marker, as the
            // shrunken elements would have no area for the usual walk.
            SeeLeaving(root, {area.X, area.Max().y, 1, 1});
        } else {
            See(document.Root(), {.Window = _sight.Screen()});
        }
    }
    // Nobody can press it, so it is enough to know where it stands.
    void See(WorldDocument& document, const View& view) {
        _depth = {Thing::Layer::World, 0, 0};
        // A single point gives a rectangle of one pixel, which AreaOf returns for each element of
        // this document.
        _placeInWorld = ScreenAreaOf({document.GetTransform().Position()}, view);
        See(document.Root(), {.Window = _sight.Screen()});
    }

private:
    // What an element takes over from those around it.
    struct Surroundings {
        Rect Window;
        float Opacity = 1;
        const ScrollViewElement* List = nullptr;
        bool IsInLine = false;
    };

    void See(Element& element, Surroundings around) {
        const Style& style = element.Resolved();
        // Opacities multiply on the way down: 0.3 within 0.3 is 0.09, below FaintestAlpha, and the
        // element is left out with its children.
        around.Opacity *= style.Opacity;
        if (!element.IsShown() || around.Opacity < FaintestAlpha) return;
        ++std::get<2>(_depth);
        const Rect area = AreaOf(element);
        // An element that is hidden or has no area isn't added, but the walk still goes on to its
        // children.
        const bool isSeen = style.Visibility == VisibilityStyle::Visible && area.Width > 0 && area.Height > 0;
        // Add appends exactly one thing, so the size before it is the index of this element's
        // thing.
        const std::size_t index = _sight.Things().size();
        if (isSeen) Add(element, area, around);

        // From here on the surroundings change for the children; the element itself has already
        // been added with the window around it.
        const auto* list = dynamic_cast<const ScrollViewElement*>(&element);
        // Within a list the window stays the list's, also for a row that clips its content and lies outside.
        if (list || (style.Overflow == OverflowStyle::Hidden && !around.List)) around.Window = Intersection(around.Window, area);
        if (list) around.List = list;
        // The line or title has given its whole text, so the texts below it aren't added as texts
        // again.
        around.IsInLine |= IsHintedLine(element) || dynamic_cast<AnimatedTitle*>(&element);
        for (const auto& child : element.InnerChildren()) See(*child, around);
        // Raises the element to the depth of its last descendant, or an opaque child would count
        // as a cover in front of it.
        if (isSeen) _sight.SetDrawnAt(index, _depth);
    }

    // A marker shrinks to nothing before its place has left the view. A learner still knows the way back there: to the middle,
    // outside which it lies.
    void SeeLeaving(const Element& element, const Rect& place) {
        if (Listens(element)) {
            std::string text;
            // Starting at the children leaves the element's own opacity out of it, so a fading
            // button keeps its words.
            for (const auto& child : element.InnerChildren()) AppendTexts(*child, false, text);
            Thing thing{.Source = element.shared_from_this(), .Name = NameOf(element), .Text = ReadableText(text)};
            thing.Classes = element.Classes();
            thing.IsTouchable = true;
            thing.Area = place;
            const Vector2 screen = _sight.Screen().Size();
            // The middle half of the screen in both directions: on 1920 by 1080 it goes from 480,
            // 270 to 1440, 810.
            thing.Window = Rect::Between(0.25f * screen, 0.75f * screen);
            thing.DrawnAt = _depth;
            LetBeTouched(thing, element, nullptr);
            _sight.Add(std::move(thing));
        }
        for (const auto& child : element.InnerChildren()) SeeLeaving(*child, place);
    }

    void Add(Element& element, const Rect& area, const Surroundings& around) {
        // A document in the world adds no cover, as its elements share one place that says nothing
        // about their size.
        if (!_placeInWorld && element.Resolved().Background.A * around.Opacity >= OpaqueAlpha)
            _sight.AddCover(Intersection(area, around.Window), _depth);

        Thing thing{.Source = element.shared_from_this(), .Name = NameOf(element), .Classes = element.Classes()};
        thing.IsTouchable = !_placeInWorld && Listens(element);
        thing.Area = area;
        thing.Window = around.Window;
        thing.DrawnAt = _depth;
        if (!_placeInWorld) LetBeTouched(thing, element, around.List);

        const auto* label = dynamic_cast<const TextElement*>(&element);
        // The title is asked first and even within a line, since its text comes from the title as
        // a whole and not from its child elements.
        if (const auto* title = dynamic_cast<const AnimatedTitle*>(&element))
            thing.Text = title->Text();
        else if (!around.IsInLine && IsHintedLine(element))
            thing.Text = TextsWithin(element);
        else if (!around.IsInLine && label)
            thing.Text = ReadableText(label->Text());
        thing.IsText = !thing.Text.empty();
        // Borrowed words come after IsText is set, so they name a button without making it a text.
        // For an answer button they come from its parent.
        if (thing.IsTouchable && !thing.IsText) thing.Text = TextsWithin(CaptionOf(element));
        _sight.Add(std::move(thing));
    }

    void LetBeTouched(Thing& thing, const Element& element, const ScrollViewElement* list) const {
        thing.ReachAt = [&engine = _engine, &element](Vector2 point) { return ReachOf(engine, element, point); };
        if (_isMarker) {
            thing.MovedBy = Thing::Carrier::Camera;
            thing.StartsDragAt = [&events = _engine.Get<EventSystem>()](Vector2 point) { return !events.IsOverInterface(point); };
        }
        // The list is set last and replaces the camera, so an element of a marker that lies in a
        // list is moved by that list.
        if (!list) return;
        thing.MovedBy = Thing::Carrier::List;
        thing.StartsDragAt = [&engine = _engine, list](Vector2 point) {
            const auto hit = ElementAt(engine, point);
            return hit && hit->IsWithin(*list);
        };
    }

    // The panel's y grows downwards, the screen's upwards.
    Rect AreaOf(const Element& element) const {
        if (_placeInWorld) return *_placeInWorld;
        const Rect bounds = element.WorldBounds();
        const float scale = element.GetPanel()->PixelsPerUnit();
        // With 2 pixels per unit on a screen 1080 high, bounds at 100, 50 of size 200 by 30 give X
        // 200, Y 1080 - 80 * 2 = 920 and size 400 by 60.
        return {bounds.X * scale, _sight.Screen().Height - bounds.Max().y * scale, bounds.Width * scale, bounds.Height * scale};
    }

    Engine& _engine;
    Sight& _sight;
    Thing::Depth _depth;
    std::optional<Rect> _placeInWorld;
    bool _isMarker = false;  // it follows a point of the world
};

}  // namespace

void SeeDocuments(Engine& engine, Sight& sight) {
    DocumentWalk walk(engine, sight);
    const Camera* camera = Camera::Main(engine);
    // The order of the scene objects isn't that of drawing, so these wait until the panel's order
    // is known.
    std::vector<ScreenDocument*> onScreen;
    EachActiveObject(engine, [&](SceneObject& object) {
        for (const auto& component : object.Components()) {
            auto* document = dynamic_cast<Document*>(component.get());
            if (!document || !document->IsActive()) continue;
            if (auto* flat = dynamic_cast<ScreenDocument*>(document)) onScreen.push_back(flat);
            // Without a main camera there is no view to place a document of the world in, so it is
            // left out.
            if (auto* standing = dynamic_cast<WorldDocument*>(document); standing && camera)
                walk.See(*standing, camera->GetView());
        }
    });
    // The panel holds their roots from back to front.
    for (const auto& root : engine.Get<Documents>().Screen().Top().InnerChildren())
        for (ScreenDocument* document : onScreen)
            if (&document->Root() == root.get()) walk.See(*document);
}
