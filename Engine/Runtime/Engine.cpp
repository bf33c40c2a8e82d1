#include "Runtime/Engine.h"

Engine::Engine(std::string assetFolder)
    : _assets(std::move(assetFolder)), _scenes(MakeAlone<Scenes>(*this, _loop, _assets, _types)) {}

Engine::~Engine() {
    _scenes->Dispose();
    _scenes.reset();
    _loop.End();
}
