#pragma once
#include "Checks/BackendTrouble.h"
#include "Checks/Deeds.h"
#include "Checks/Diary.h"
#include "Checks/PictureCheck.h"
#include "Checks/Provocations.h"
#include "Host/DesktopHost.h"
#include "Play/Device.h"
#include "Script/ScriptPlayer.h"
#include "World/Progress/LearnerProgress.h"

#include <set>

// One run of the desktop host with a learner at it. Between any two frames it throws a Finding for an error that nothing has
// provoked, an error toast or an abort without a reason, a second abort, a microphone that is open after the world has ended, and
// a picture that doesn't fit what the learner does.
class Sitting final : public Device {
public:
    // The options must name a data folder, a prepared progress and a seed.
    Sitting(const HostOptions& options, bool isBackendFaulty, Diary& diary);

    Look See() override;
    bool Play(const Json::Object& line) override;
    double Now() const override { return _host.App().Now(); }

    // Waits until a task that has outlived the world is named in the log. The world must have ended.
    void WaitForOverdueTasks();

    // Puts what is on the screen into the diary, without the scenery.
    void WriteLook();

    DesktopHost& Host() { return _host; }
    LearnerProgress SavedProgress();
    const Deeds& Done() const { return _deeds; }
    void HoldBackendTrouble(bool isHeld);
    // Whether the backend has been in trouble since the world was launched: the screen may then differ from it.
    bool HasLaunchMetTrouble() const { return _hasLaunchMetTrouble; }
    int Aborts() const { return int(_abortedLaunches.size()); }

private:
    std::string NameInLastLook(const InputLine& line) const;
    void OnCall(const Json& call);
    void Watch();
    void WatchBackend();
    void WatchMicrophone();

    const HostOptions _options;
    Diary& _diary;
    Look _lastLook;
    Provocations _provocations;
    std::optional<BackendTrouble> _trouble;
    bool _hasLaunchMetTrouble = false, _isMicrophoneTroubled = false;
    std::set<std::string> _abortedLaunches;
    Deeds _deeds;
    std::string _wrongCall;  // thrown between frames, since the module must not be unwound
    PictureCheck _picture{_host, [this] { return Look::Read(_player.Look()).IsRoaming(); }};  // it listens to the world

    DesktopHost _host;
    ScriptPlayer _player{_host};
};
