#include "Runtime/Engine.h"

#include "Runtime/QualityLevels.h"
#include "Scene/ComponentTypes.h"
#include "Tweens/Tweens.h"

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
    _scope->Register<QualityLevels>(std::vector<std::string>{"Default", "KivoWorld"});
}

Engine::~Engine() {
    const CurrentLoop current(_loop);
    _scenes->Dispose();
    _scope->End();
    _loop.End();  // tasks clean up, while all facilities are still there
    _scenes.reset();
    _scope.reset();
    _facilities.reset();
    _loop.End();  // frees them
}

void Engine::SetPaused(bool paused) {
    const CurrentLoop current(_loop);
    paused ? _loop.Pause() : _loop.Resume();
    _scenes->Pause(paused);
}
