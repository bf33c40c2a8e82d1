/*
 * Adds the things of the world: word tokens, the board of a word sort, objects to interact with,
 * and others only if their name is sought. Their corners are projected to the screen for the area,
 * and a touch must first pass the gate and then, for tokens and interactable objects, be the one
 * the ray picks. The view is taken once at the start, so areas and rays fit the camera as it stood
 * then.
 */
#include "Canvas/EventSystem.h"
#include "Canvas/RectTransform.h"
#include "Display/Camera.h"
#include "Interaction/InteractableObject.h"
#include "Look/SceneSearch.h"
#include "Look/Seeing.h"
#include "MiniGame/WordSort/WordSortScope.h"
#include "MiniGame/WordSort/WordToken.h"
#include "Physics/Collider.h"
#include "Physics/Physics.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

namespace {

// Tells whether a touch at a point goes to the world. The town takes none while its interface hides the world's interaction.
std::function<bool(Vector2)> WorldGate(Engine& engine) {
    const auto* visibility = FindService<IUiVisibilityCoordinator>(engine);
    // Visibility is read once, when the gate is made, while the interface at the point is asked at
    // each call.
    const bool isOpen = !visibility || visibility->IsVisible(UiElement::WorldInteraction);
    return [isOpen, &events = engine.Get<EventSystem>()](Vector2 point) { return isOpen && !events.IsOverInterface(point); };
}

std::vector<Vector3> CornersOf(const Bounds& bounds) {
    std::vector<Vector3> corners;
    for (const float x : {bounds.Min.x, bounds.Max.x})
        for (const float y : {bounds.Min.y, bounds.Max.y})
            for (const float z : {bounds.Min.z, bounds.Max.z}) corners.emplace_back(x, y, z);
    return corners;
}

// Those of its collider; an object without one is a point.
std::vector<Vector3> CornersOf(const SceneObject& object) {
    const auto* collider = object.Find<Collider>();
    if (!collider || !collider->IsActive()) return {object.GetTransform().Position()};
    return CornersOf(collider->WorldBounds());
}

// An object without an active collider doesn't count as interactable here, since no ray could hit
// it.
const InteractableObject* InteractableOn(const SceneObject& object) {
    const auto* interactable = object.Find<InteractableObject>();
    const auto* collider = interactable ? object.Find<Collider>() : nullptr;
    return collider && collider->IsActive() ? interactable : nullptr;
}

bool IsFirstHit(Engine& engine, const Ray& ray, const WordToken& token) {
    const auto hit = engine.Get<Physics>().Raycast(ray);
    // The collider hit may belong to an object below the token, so the search goes upwards from
    // it. Something else in front makes this false.
    return hit && hit->Object().FindAbove<WordToken>() == &token;
}

}  // namespace

void SeeWorld(Engine& engine, Sight& sight) {
    const Camera* camera = Camera::Main(engine);
    const View view = camera ? camera->GetView() : View::Screen(sight.Screen().Size());
    const auto goesToWorld = WorldGate(engine);
    // Gives the common start: touchable, with the screen as window, and partly reached wherever
    // the world gets the touch. The callers below narrow that.
    const auto thingFor = [&](SceneObject& object) {
        Thing thing{.Source = Ref(object).Lock(), .Name = object.Name, .IsTouchable = true};
        thing.Area = ScreenAreaOf(CornersOf(object), view);
        thing.Window = sight.Screen();
        thing.ReachAt = [goesToWorld](Vector2 point) { return goesToWorld(point) ? Reach::Partly : Reach::None; };
        return thing;
    };
    EachActiveObject(engine, [&](SceneObject& object) {
        // There is no return here, so the object with the scope still goes through the checks
        // below. A token, in contrast, ends its turn when it is added.
        if (const auto* wordSort = object.Find<WordSortScope>()) sight.Add(thingFor(wordSort->Board()->Object()));
        if (const auto* token = object.Find<WordToken>()) {
            Thing thing = thingFor(object);
            thing.Text = token->Word();
            thing.Area = ScreenAreaOf(CornersOf(token->BlockBounds()), view);
            thing.ReachAt = [&engine, goesToWorld, token, view](Vector2 point) {
                return goesToWorld(point) && IsFirstHit(engine, view.ScreenToRay(point), *token) ? Reach::Exactly : Reach::None;
            };
            return sight.Add(std::move(thing));
        }

        const InteractableObject* interactable = InteractableOn(object);
        // Plain objects are added only on request, which keeps the sight small. Those with a
        // RectTransform are left to SeeCanvases, unless they are interactable.
        if (!interactable && (!sight.IsSought(object.Name) || object.Find<RectTransform>())) return;
        Thing thing = thingFor(object);
        thing.IsTouchable = interactable != nullptr;
        thing.MovedBy = Thing::Carrier::Camera;
        thing.StartsDragAt = goesToWorld;
        thing.ReachAt = [&engine, goesToWorld, interactable, view](Vector2 point) {
            if (!goesToWorld(point)) return Reach::None;
            // A plain object gets no ray test, so a touch at its place is no proof that it is the
            // one hit.
            if (!interactable) return Reach::Partly;
            const bool isPicked = InteractableObject::Pick(engine.Get<Physics>(), view.ScreenToRay(point)) == interactable;
            return isPicked ? Reach::Exactly : Reach::None;
        };
        sight.Add(std::move(thing));
    });
}
