#pragma once
#include "Injection/Scope.h"
#include "Maths/Vector.h"
#include "Npc/NpcKey.h"

class DesktopHost;
class Engine;
class VirtualCamera;

// Holds the picture against what the learner is doing, once they have kept still for a second and the view hasn't moved: it is
// the overview, or shows whom they talk with; no screen covers another; and the world keeps no traces of what they did before.
class PictureCheck {
public:
    // isRoaming tells whether the learner could walk about.
    PictureCheck(DesktopHost& host, std::function<bool()> isRoaming) : _host(host), _isRoaming(std::move(isRoaming)) {}

    // The learner has done something.
    void Touch() { _calmSince = _faultSince = {}; }
    // What has been wrong for a second, or nothing.
    std::string FindFault();

private:
    bool IsCalm(Engine& engine);
    void ListenToTalks(Engine& engine);
    std::string FaultNow(Engine& engine) const;
    std::string FaultOfView(Engine& engine, const VirtualCamera& live) const;
    std::string CoveredScreen(Engine& engine) const;

    DesktopHost& _host;
    const std::function<bool()> _isRoaming;
    Ref<Scope> _world;               // of the present launch
    NpcKey _partner = NpcKey::None;  // of the latest talk

    std::uint32_t _lastFrame = 0;
    Vector3 _lastPosition{0};
    Quaternion _lastRotation = NoRotation;
    std::optional<double> _calmSince, _faultSince;  // in game time
    std::string _fault;
};
