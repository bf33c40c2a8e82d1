// Finds things in a running engine from outside it.
#pragma once
#include "Runtime/Engine.h"

void EachActiveObject(Engine& engine, const std::function<void(SceneObject&)>& visit);
// Of all scenes, in the order in which those were loaded.
std::vector<SceneObject*> AllRoots(Engine& engine);
std::vector<Scope*> ScopesFromInnermost(Engine& engine);

// The service of the innermost scope that has one, or the engine's facility; null if there is neither.
template <class T>
T* FindService(Engine& engine) {
    for (Scope* scope : ScopesFromInnermost(engine))
        if (T* service = scope->Find<T>()) return service;
    return nullptr;
}
