// The whole runtime as one object: made, stepped and ended by whoever embeds it. Several can live side by side.
#pragma once
#include "Assets/Assets.h"
#include "Injection/Scope.h"
#include "Scene/Scenes.h"

class Engine {
public:
    explicit Engine(std::string assetFolder = "Assets");
    ~Engine();
    Engine(const Engine&) = delete;

    // Runs one frame.
    void Step(double seconds = 1.0 / 60) { _loop.Step(seconds); }
    void StepInRealTime() { _loop.StepInRealTime(); }
    // For when the application is in the background. Components are told, and the paused time counts on the real clock only.
    void SetPaused(bool paused, Loop::Moment since = std::chrono::steady_clock::now());

    // A facility such as Scenes, Loop, Clocks or Assets.
    template <class T>
    T& Get() {
        return _scope->Get<T>();
    }
    // Makes a further facility, which stays until the scenes have gone.
    template <class T, class... Arguments>
    T& Add(Arguments&&... arguments) {
        const CurrentLoop current(_loop);
        _facilities = Life::New(std::move(_facilities));  // keeps the earlier ones, which this one may need to its end
        auto& made = _facilities->Make<T>(std::forward<Arguments>(arguments)...);
        _scope->RegisterInstance(made);
        return made;
    }
    // Holds all facilities; the parent of the application's scopes.
    Scope& GetScope() { return *_scope; }

private:
    Loop _loop;
    Assets _assets;
    std::unique_ptr<ComponentTypes> _types;
    std::shared_ptr<Life> _facilities;  // the life of the newest facility
    std::shared_ptr<Scenes> _scenes;
    OwnedScope _scope;
};
