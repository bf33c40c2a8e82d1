#include "Runtime/Engine.h"

Engine::Engine() : _scope(Scope::New()), _scenes(std::make_unique<Scenes>(*this, _loop)) {}

Engine::~Engine() {
    _scenes.reset();
    _loop.End();
}

void Engine::Step() {
    _scenes->StartComponents();
    _scenes->UpdateComponents();
    _loop.Step();
    _scenes->LateUpdateComponents();
    _scenes->DestroyDoomed();
}
