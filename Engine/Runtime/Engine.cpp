/*
 * Builds an engine, pauses it and takes it down in a fixed order. The constructor makes the scenes
 * and registers the engine's parts in a scope, from which others get them by type. A global list
 * under a lock pairs the loop of each live engine with the engine, and CurrentEngine searches it
 * for the current loop.
 */
#include "Runtime/Engine.h"

#include "Runtime/CurrentEngine.h"
#include "Runtime/QualityLevels.h"
#include "Scene/ComponentTypes.h"
#include "Tweens/Tweens.h"

#include <mutex>

static std::mutex liveEnginesLock;
static std::vector<std::pair<const Loop*, Engine*>> liveEngines;

Engine* CurrentEngine() {
    const std::lock_guard guard(liveEnginesLock);
    for (const auto& [loop, engine] : liveEngines)
        if (loop == Loop::Current()) return engine;
    return nullptr;
}

Engine::Engine(std::string assetFolder) : _assets(std::move(assetFolder)), _types(std::make_unique<ComponentTypes>()) {
    const CurrentLoop current(_loop);
    _scenes = MakeAlone<Scenes>(*this, _loop, _assets, *_types);
    _scope = Scope::New();
    _scope->RegisterInstance(*this);
    _scope->RegisterInstance(_loop);
    _scope->RegisterInstance(_loop.Time());
    _scope->RegisterInstance(_assets);
    _scope->RegisterInstance(*_types);
    _scope->RegisterInstance(*_scenes);
    _scope->Register<Tweens>();
    _scope->Register<QualityLevels>(QualityLevels::Read(_assets));

    // Entered last, so that a search finds no engine that is still being built.
    const std::lock_guard guard(liveEnginesLock);
    liveEngines.emplace_back(&_loop, this);
}

Engine::~Engine() {
    {
        // The lock ends with this block: code that runs during the teardown may call
        // CurrentEngine, which would deadlock on a mutex still held.
        const std::lock_guard guard(liveEnginesLock);
        std::erase(liveEngines, std::pair<const Loop*, Engine*>(&_loop, this));
    }
    const CurrentLoop current(_loop);
    _scenes->Dispose();
    _scope->End();
    _loop.End();  // tasks clean up, while all facilities are still there
    _scenes.reset();
    _scope.reset();
    // Facilities go after the scenes and the scope, whose objects may use them to their end.
    _facilities.reset();
    _loop.End();  // frees them
}

void Engine::SetPaused(bool paused, Loop::Moment since) {
    const CurrentLoop current(_loop);
    paused ? _loop.Pause(since) : _loop.Resume(since);
    _scenes->Pause(paused);
}
