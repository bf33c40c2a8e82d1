/*
 * Runs a guided trip to a quest destination as a chain of coroutines. NavigateAsync restarts the
 * single trip lifetime, and RunTripAsync then reaches the scene, waits for the target, pans to it
 * in the overworld and opens it at the Talk level. The waits share the trip's token, so a newer
 * trip, an opened menu or a view taken by something else stops the trip. MoveView suspends the
 * watch on the view while the trip itself moves it.
 */
#include "Quest/Navigation/QuestNavigator.h"

#include "Camera/ICameraController.h"
#include "Foundation/KivoWorldLog.h"
#include "Interaction/InteractableObject.h"
#include "Loop/Clocks.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Quest/Navigation/BuildingDoors.h"
#include "Scene/SceneObject.h"
#include "Scenes/ISceneCompositionManager.h"
#include "UI/Markers/IPoiManager.h"

#include <fmt/format.h>

namespace {

constexpr double TargetWaitSeconds = 3;
constexpr double PanTimeoutSeconds = 20;
constexpr float ArrivalDistance = 0.5f;
// How long a tapped door may go without any reaction before the trip loads the scene itself.
constexpr double DoorResponseSeconds = 1;
constexpr double BuildingEntrySeconds = 15;

}  // namespace

QuestNavigator::QuestNavigator(ISceneCompositionManager& scenes, const ICameraController& camera, const IPoiManager& pois,
                               const INpcManager& npcs, const Clocks& clocks, IPublisher<PanToPositionSignal>& panRequested,
                               IPublisher<PoiTappedSignal>& poiTapped,
                               IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                               ISubscriber<CameraPanEndedSignal>& panEnded, ISubscriber<MenuOpenedSignal>& menuOpened)
    : _scenes(scenes),
      _camera(camera),
      _pois(pois),
      _npcs(npcs),
      _clocks(clocks),
      _panRequested(panRequested),
      _poiTapped(poiTapped),
      _interactionRequested(interactionRequested) {
    panEnded.Subscribe(*this, [this](const CameraPanEndedSignal& signal) {
        // The pointer is weak, so a pan that ends when no PanAsync is waiting is ignored.
        if (const auto pan = _panEnded.lock()) pan->Complete(signal.Arrived);
    });
    menuOpened.Subscribe(*this, [this](const auto&) { _trip.End(); });
}

Task<> QuestNavigator::NavigateAsync(QuestDestination destination, QuestNavigationLevel level, Asset<Template> transition) {
    // The restart comes first so that the watch and the token passed on below belong to the new
    // trip.
    _trip.Restart();
    EndWhenTheViewIsTaken();
    co_await Quietly(RunTripAsync({std::move(destination), level, std::move(transition), _trip}));
}

// The trip is taken by value: the coroutine owns it, and the reference below stays valid across
// suspensions.
Task<> QuestNavigator::RunTripAsync(Trip trip) {
    const auto& destination = trip.Destination;
    co_await WaitForOverviewAsync(trip.Token);
    KivoWorldLog.Debug(fmt::format("Quest trip to {} at level {}", destination.ToString(), EnumName(trip.Level)));
    if (_scenes.CurrentSceneId() != destination.SceneId) {
        if (!co_await ReachSceneAsync(trip)) co_return;
        co_await WaitForOverviewAsync(trip.Token);
    }

    // The learner may have walked through another door while the trip waited.
    const auto hasLeft = [&] { return _scenes.CurrentSceneId() != destination.SceneId || _scenes.IsTransitioning(); };
    std::optional<Vector3> target;
    // Leaving the scene ends this wait as well, but without a target, so the trip stops quietly
    // below; only running out of time logs the warning. Testing hasLeft first keeps a target from
    // being picked up once the player is on the way out.
    if (!co_await WaitUntilAsync([&] { return hasLeft() || (target = TryGetTargetPosition(destination)); }, TargetWaitSeconds,
                                 trip.Token))
        KivoWorldLog.Warning(fmt::format("Quest trip to {} found nothing to go to", destination.ToString()));
    if (!target) co_return;
    // Only overworld targets are panned to. Inside a building the trip goes straight on to the
    // level check.
    if (destination.SceneId == SceneId::Overworld && !co_await PanAsync(*target, trip.Token)) co_return;
    if (trip.Level != QuestNavigationLevel::Talk) co_return;
    co_await WaitForOverviewAsync(trip.Token);
    Open(destination);
}

// Scenes are loaded under the navigator's token: a newer trip doesn't cancel a load that has begun.
Task<bool> QuestNavigator::ReachSceneAsync(Trip trip) {
    const SceneId scene = trip.Destination.SceneId;
    // The doors are in the overworld, so a trip from one building to another passes through it.
    if (_scenes.CurrentSceneId() != SceneId::Overworld) co_await _scenes.LoadAsync(SceneId::Overworld, trip.Transition, Ended());
    if (scene == SceneId::Overworld) co_return true;
    co_await WaitForOverviewAsync(trip.Token);

    auto door = GetBuildingDoorPoiId(scene);
    const auto doorPosition = door ? _pois.TryGetPoiMarkerPosition(*door) : std::nullopt;
    if (!doorPosition) {
        KivoWorldLog.Warning(fmt::format("Quest trip found no overworld door for {}", EnumName(scene)));
        // Without a door, WalkInAsync skips the tap and loads the scene directly. A pan that
        // doesn't arrive has the same effect.
        door.reset();
    } else if (!co_await PanAsync(*doorPosition, trip.Token)) {
        door.reset();
    }
    // At the Look level the trip is over at the door, and false tells RunTripAsync to stop.
    if (trip.Level == QuestNavigationLevel::Look) co_return false;
    co_return co_await WalkInAsync(trip, door);
}

Task<bool> QuestNavigator::WalkInAsync(Trip trip, std::optional<std::string> door) {
    const SceneId scene = trip.Destination.SceneId;
    if (door) {
        MoveView([&] { _poiTapped.Publish({*door}); });
        // Any one of these signs shows that the tap was taken up. The scene itself may change only
        // later, which the longer wait below allows for.
        const auto hasReacted = [this, scene] {
            return _scenes.CurrentSceneId() == scene || _scenes.IsTransitioning() ||
                   _camera.CurrentState() != CameraState::Default;
        };
        if (co_await WaitUntilAsync(hasReacted, DoorResponseSeconds, trip.Token)) {
            const auto isInside = [this, scene] { return _scenes.CurrentSceneId() == scene && IsOverviewShown(); };
            // Once the door has reacted there is no fallback to a direct load: either the player
            // is inside in time or the trip ends.
            if (co_await WaitUntilAsync(isInside, BuildingEntrySeconds, trip.Token)) co_return true;
            KivoWorldLog.Warning(fmt::format("Quest trip tapped the door but never entered {}", EnumName(scene)));
            co_return false;
        }
        KivoWorldLog.Debug("Door " + *door + " ignored the quest trip; fading in instead");
    }
    co_await _scenes.LoadAsync(scene, trip.Transition, Ended());
    // The load doesn't run under the trip's token, so a trip that ended meanwhile is noticed only
    // here. Without this check it would carry on in the new scene.
    trip.Token.ThrowIfCancelled();
    co_return true;
}

Task<bool> QuestNavigator::PanAsync(Vector3 position, CancelToken token) {
    const auto pan = std::make_shared<Completion<bool>>();  // before the request, which may be answered at once
    _panEnded = pan;
    // Linked to the trip's token, so the wait below ends when the trip is cancelled or after the
    // timeout, whichever comes first.
    CancelSource patience{token};
    patience.CancelAfter(PanTimeoutSeconds);
    MoveView([&] { _panRequested.Publish({position, ArrivalDistance}); });

    const auto hasArrived = co_await Quietly(pan->Result().Until(patience));
    // Both endings leave hasArrived empty. Throwing here for a cancelled trip means that only a
    // timeout reaches the warning.
    token.ThrowIfCancelled();
    // This asks whether an answer came, not what it was. A pan that reported false returns false
    // without a warning.
    if (!hasArrived)
        KivoWorldLog.Warning(fmt::format("Quest trip's camera pan to ({:.2f}, {:.2f}, {:.2f}) never reported back", position.x,
                                         position.y, position.z));
    co_return hasArrived.value_or(false);
}

void QuestNavigator::MoveView(const std::function<void()>& move) {
    // The watch must be off during the move, or the trip would end itself by taking the view. It
    // is set again afterwards for whatever comes next.
    _onViewTaken.Dispose();
    move();
    EndWhenTheViewIsTaken();
}

void QuestNavigator::EndWhenTheViewIsTaken() {
    _onViewTaken.Watch(_camera.UntilTaken(), [this] { _trip.End(); });
}

Task<> QuestNavigator::WaitForOverviewAsync(CancelToken token) {
    // Checked before the loop, so that a cancelled trip stops even when the overview is already
    // showing and no frame is awaited.
    token.ThrowIfCancelled();
    while (!IsOverviewShown()) co_await NextFrame(token);
}

Task<bool> QuestNavigator::WaitUntilAsync(std::function<bool()> condition, double seconds, CancelToken token) {
    const double deadline = _clocks.Real() + seconds;
    // The condition is tested before the deadline, so one that comes true on the last frame still
    // counts. Started at 100 with 3 seconds, the wait gives up once the clock has reached 103.
    while (!condition()) {
        if (Clocks::HasReached(deadline, _clocks.Real())) co_return false;
        co_await NextFrame(token);
    }
    co_return true;
}

bool QuestNavigator::IsOverviewShown() const {
    return _camera.CurrentState() == CameraState::Default && !_camera.IsTransitioning() && !_scenes.IsTransitioning() &&
           _scenes.CurrentSceneId();
}

std::optional<Vector3> QuestNavigator::TryGetTargetPosition(const QuestDestination& destination) const {
    if (!destination.IsNpc()) return _pois.TryGetPoiMarkerPosition(destination.PoiId);
    // A character without a controller yet gives no position, and RunTripAsync asks again each
    // frame until its wait runs out.
    const auto* npc = _npcs.TryGetNpcControllerForKey(destination.NpcKey);
    return npc ? std::optional(npc->GetTransform().Position()) : std::nullopt;
}

void QuestNavigator::Open(const QuestDestination& destination) {
    if (!destination.IsNpc()) return _poiTapped.Publish({destination.PoiId});
    // Looked up again because frames have passed since the position was read. If the character has
    // gone, nothing is opened.
    if (const auto* npc = _npcs.TryGetNpcControllerForKey(destination.NpcKey))
        _interactionRequested.Publish({npc->GetInteractableObject()});
}
