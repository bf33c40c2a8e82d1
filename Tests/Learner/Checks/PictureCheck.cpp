/*
 * FindFault is called repeatedly and judges the picture only when the camera has been at rest for
 * a while. It then compares the live camera with what the learner is doing, looks for covered
 * exits, and last asks Traces. A fault is reported only once it has lasted, so what passes between
 * two states of the game isn't taken for one. The partner of a talk is known from the signal that
 * starts it.
 */
#include "Checks/PictureCheck.h"

#include "Camera/CameraFocusBehaviour.h"
#include "Camera/CameraPanBehaviour.h"
#include "Camera/ICameraController.h"
#include "Camera/MathUtils.h"
#include "Cameras/CameraMixer.h"
#include "Checks/Traces.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Display/Camera.h"
#include "Host/DesktopHost.h"
#include "Look/SceneSearch.h"
#include "Look/Seeing.h"
#include "Messaging/MessageChannel.h"
#include "Npc/INpc.h"
#include "Npc/NpcLocator.h"
#include "Records/EnumNames.h"
#include "Scenes/ISceneCompositionManager.h"

#include <ranges>

#include <fmt/format.h>

namespace {

// Used twice: the camera has to rest this long before the picture is judged, and a fault has to
// last this long before it is reported.
constexpr double CalmSeconds = 1;
constexpr std::uint32_t FramesBetweenChecks = 15;
// How far outside the bounds the overview may rest.
constexpr float FarthestStroll = 4;

// Each belongs to one screen, and is the way out of it.
constexpr std::string_view Exits[] = {"dialogue-continue-button",
                                      "reading-done-button",
                                      "bulletin-done-button",
                                      "shop-back-button",
                                      "quest-exit-button",
                                      "friendship-exit-button",
                                      "quit-keep-learning",
                                      "results-dismiss-button",
                                      "unlock-button",
                                      "difficulty-tracker-continue-button"};

// A close-up centres the overview on its subject, which may stand outside the bounds.
bool IsWithinBounds(Engine& engine, const CameraPanBehaviour& overview, Vector2 place) {
    // The bounds are read by the names of their fields, so these strings have to follow if the
    // fields are renamed.
    Vector2 min = Traces::FieldOf<Vector2>(overview, "_boundsMin"), max = Traces::FieldOf<Vector2>(overview, "_boundsMax");
    EachActiveObject(engine, [&](const SceneObject& object) {
        if (!object.Find<CameraFocusBehaviour>() && !object.Find<NpcLocator>()) return;
        const Vector2 spot = MathUtils::OnGround(object.GetTransform().Position());
        // The rectangle grows until it holds each place that a close-up may have centred on.
        min = glm::min(min, spot);
        max = glm::max(max, spot);
    });
    // Measures the way to the nearest point of the rectangle. If that ends at (10, 10), a place at
    // (13, 14) is 5 away, which is too far, while (12, 12) is less than 3 away and passes.
    return glm::length(place - glm::clamp(place, min, max)) <= FarthestStroll;
}

}  // namespace

std::string PictureCheck::FindFault() {
    Engine* engine = _host.App().GetEngine();
    if (!engine || engine->Get<Clocks>().FrameNumber() < _lastFrame + FramesBetweenChecks) return {};
    _lastFrame = engine->Get<Clocks>().FrameNumber();
    if (!IsCalm(*engine)) return {};

    const double now = engine->Get<Clocks>().Game();
    std::string fault = FaultNow(*engine);
    // Another text starts the time anew, and so does the change to no fault. A fault first seen at
    // 10.0 is reported at 11.0 if each check between found the same text.
    if (std::exchange(_fault, fault) != fault || !_faultSince) _faultSince = now;
    return now - *_faultSince >= CalmSeconds ? fault : "";
}

bool PictureCheck::IsCalm(Engine& engine) {
    const double now = engine.Get<Clocks>().Game();
    // Services are made on first use, so none may be asked for before the world has made them in its own order.
    const bool isInWorld = _host.App().OnScreen() && FindService<ISceneCompositionManager>(engine);
    if (isInWorld) ListenToTalks(engine);
    const Camera* camera = isInWorld ? FindService<ICameraController>(engine)->RenderCamera() : nullptr;
    // Without a world the camera is null, and the second condition, which needs the service, isn't
    // evaluated.
    if (!camera || FindService<ISceneCompositionManager>(engine)->IsTransitioning()) {
        Touch();
        return false;
    }
    // The rendering camera is compared with its last pose exactly, so even a slight drift counts
    // as movement.
    const Vector3 position = camera->GetTransform().Position();
    const Quaternion rotation = camera->GetTransform().Rotation();
    const bool hasMoved =
        std::exchange(_lastPosition, position) != position || std::exchange(_lastRotation, rotation) != rotation;
    if (hasMoved) Touch();
    if (!_calmSince) _calmSince = now;
    return now - *_calmSince >= CalmSeconds;
}

void PictureCheck::ListenToTalks(Engine& engine) {
    // One subscription for each world. The reference is empty again when the scope has gone.
    if (_world) return;
    // Goes from the outermost scope inwards and takes the first that has the signal's subscriber
    // itself.
    for (Scope* scope : ScopesFromInnermost(engine) | std::views::reverse)
        if (auto* started = scope->Find<ISubscriber<DialogueStartedSignal>>()) {
            _world = *scope;
            _partner = NpcKey::None;
            // Remembers who was talked to last and isn't cleared when the talk ends, so
            // FaultOfView uses it only while the dialogue gate is active. The callback holds this
            // object, which has to exist whenever the signal comes.
            started->Subscribe(*scope, [this](const DialogueStartedSignal& signal) { _partner = signal.NpcKey; });
            return;
        }
}

// The first fault found is the answer. The view comes first, since the later checks take a live
// camera for granted.
std::string PictureCheck::FaultNow(Engine& engine) const {
    const auto live = FindService<ICameraController>(engine)->RenderCamera()->Object().Find<CameraMixer>()->LiveCamera().Lock();
    if (!live) return "Nothing is seen of the world";
    if (auto fault = FaultOfView(engine, *live); !fault.empty()) return fault;
    if (auto fault = CoveredScreen(engine); !fault.empty()) return fault;
    // At leisure means that the overview is live and the learner can walk about; a close-up alone
    // rules it out.
    const bool isAtLeisure = live->Object().Find<CameraPanBehaviour>() && _isRoaming();
    return Traces::Find(engine, isAtLeisure);
}

std::string PictureCheck::FaultOfView(Engine& engine, const VirtualCamera& live) const {
    const bool isTalking = FindService<IPostDialogueGate>(engine)->IsDialogueGateActive();
    const NpcKey partner = isTalking ? _partner : NpcKey::None;
    // A camera that hangs below a character is that character's close-up. It needs a talk, and the
    // right partner if one is known; a talk whose partner isn't known accepts any character.
    if (const auto* shown = live.Object().FindAbove<INpc>()) {
        if (!isTalking) return fmt::format("The close-up of {} stays, though nobody talks", EnumName(shown->GetNpcKey()));
        if (partner == NpcKey::None || partner == shown->GetNpcKey()) return {};
        return fmt::format("The learner talks with {}, but sees {}", EnumName(partner), EnumName(shown->GetNpcKey()));
    }
    // From here on no close-up is live, so a talk with a known partner is a fault.
    if (partner != NpcKey::None) return fmt::format("The learner talks with {}, but sees {}", EnumName(partner), live.Name());

    const auto* overview = live.Object().Find<CameraPanBehaviour>();
    // Some other camera, neither close-up nor overview, is fine as long as the learner can't walk
    // about.
    if (!overview) return _isRoaming() ? "The learner could walk about, but sees the world through " + live.Name() : "";
    const CameraPose pose = live.Pose();
    const auto aimed = MathUtils::TryProjectToGround(pose.Position, pose.Rotation);
    // The line of sight misses the ground, so there is no place to hold against the bounds.
    if (!aimed) return "The overview looks into the sky";
    const Vector2 place = MathUtils::OnGround(*aimed);
    return IsWithinBounds(engine, *overview, place) ? ""
                                                    : fmt::format("The overview rests at ({:.0f}, {:.0f})", place.x, place.y);
}

std::string PictureCheck::CoveredScreen(Engine& engine) const {
    Sight sight(_host.Pixels(), {});
    SeeDocuments(engine, sight);
    // An exit that is touchable and in view, but has no point left to touch, lies under something
    // else, and the learner couldn't leave that screen.
    for (const Thing& thing : sight.Things())
        if (std::ranges::count(Exits, thing.Name) > 0 && thing.IsTouchable && thing.IsInView() && !thing.TouchPoint())
            return "Another screen covers " + thing.Name;
    return {};
}
