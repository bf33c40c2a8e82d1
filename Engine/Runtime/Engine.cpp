#include "Runtime/Engine.h"

#include "Assets/Assets.h"
#include "Audio/AudioDevice.h"
#include "DebugPanel/DebugPanel.h"
#include "Display/Display.h"
#include "Injection/ScopeOverrides.h"
#include "Input/Input.h"
#include "Scene/ComponentTypes.h"
#include "Storage/Preferences.h"
#include "Text/TextEngine.h"
#include "Web/WebClient.h"
#include "Web/WebSockets.h"

EngineSettings::EngineSettings() : UserFolders(Folders::OfUser("engio")) {}
EngineSettings::EngineSettings(EngineSettings&&) noexcept = default;
EngineSettings::~EngineSettings() = default;

Engine::Engine(EngineSettings settings) : _scope(Scope::New()) {
    AddFacilities(settings);
    _scope->Build();
    _loop.On(Phase::Input, *_scope, [&input = Get<Input>()] { input.Step(); });
    if (auto* display = _scope->Find<Display>()) _loop.On(Phase::Draw, *_scope, [display] { display->Step(); });
    Get<Scenes>();
}

Engine::~Engine() {
    _scope.reset();
    _loop.End();
}

void Engine::SetPaused(bool paused) {
    paused ? _loop.Pause() : _loop.Resume();
    Get<Scenes>().Pause(paused);
}

// Each is made when somebody first asks for it.
void Engine::AddFacilities(EngineSettings& settings) {
    _scope->RegisterInstance(*this);
    _scope->RegisterInstance(_loop);
    _scope->RegisterInstance(_loop.Time());
    _scope->RegisterValue(std::move(settings.UserFolders));
    _scope->Register<Preferences>();
    _scope->Register<Assets>(std::move(settings.AssetFolder));
    _scope->Register<ComponentTypes>();
    _scope->Register<ScopeOverrides>();
    _scope->Register<Scenes>();
    _scope->Register<Input>();
    _scope->Register<TextEngine>();
    _scope->Register<AudioDevice>(settings.IsSilent);
    _scope->Register<WebClient>();
    _scope->Register<WebSockets>();
    _scope->Register<DebugPanel>();
    if (settings.Surface) _scope->RegisterInstance(_scope->GetLife()->Make<Display>(std::move(settings.Surface)));
}
