// The whole runtime as one object: made, stepped and ended by whoever embeds it. Several can live side by side.
#pragma once
#include "Injection/Scope.h"
#include "Scene/Scenes.h"
#include "Storage/Folders.h"

class Display;
class Surface;

struct EngineSettings {
    EngineSettings();
    EngineSettings(EngineSettings&&) noexcept;
    ~EngineSettings();

    std::string AssetFolder = "Assets";
    Folders UserFolders;
    std::unique_ptr<::Surface> Surface;  // without one nothing is drawn, and there is no Display
    bool IsSilent = true;
};

class Engine {
public:
    explicit Engine(EngineSettings settings = {});
    ~Engine();
    Engine(const Engine&) = delete;

    // Runs one frame. Tests and recordings say how long it took.
    void Step(double seconds = 1.0 / 60) { _loop.Step(seconds); }
    void StepInRealTime() { _loop.StepInRealTime(); }
    // While nobody sees the application: its components are told, and the time is no part of any frame.
    void SetPaused(bool paused);

    // A facility such as Scenes. Services get them through their constructors.
    template <class T>
    T& Get() {
        return _scope->Get<T>();
    }
    // The parent of the application's scope.
    Scope& GetScope() { return *_scope; }

private:
    void AddFacilities(EngineSettings& settings);

    Loop _loop;
    OwnedScope _scope;
};
