#include "Runtime/Engine.h"

Engine::Engine(std::string assetFolder)
    : _assets(std::move(assetFolder)), _scenes(MakeAlone<Scenes>(*this, _loop, _assets, _types)) {}

Engine::~Engine() {
    _scenes->Dispose();
    _scenes.reset();
    while (!_facilities.empty()) _facilities.pop_back();
    _loop.End();
}

void* Engine::Find(std::type_index type) const {
    for (const auto& [name, facility] : _facilities)
        if (name == type) return facility.get();
    throw std::logic_error(std::string("The engine has no ") + type.name());
}
