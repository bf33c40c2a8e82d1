#pragma once
#include "Assets/Asset.h"
#include "Maths/Vector.h"
#include "Scene/Template.h"

#include <functional>

class SceneObject;
class Scope;

// Reuses short-lived objects. Whatever is handed out is taken back when the scene composition unloads.
class IPrefabPool {
public:
    using FirstCreate = std::function<void(SceneObject&)>;

    virtual ~IPrefabPool() = default;
    // An active instance at that place. The callback runs once for each instance, before it becomes active.
    virtual SceneObject& Get(const Asset<Template>& prefab, Vector3 position, Quaternion rotation,
                             const FirstCreate& onFirstCreate = {}) = 0;
    // Does nothing for an object that isn't handed out.
    virtual void Release(SceneObject* instance) = 0;
    virtual void ReleaseAll() = 0;
    virtual void PreWarm(const Asset<Template>& prefab, int count) = 0;

    // The usual case: not turned, and its components get their services from the scope.
    SceneObject& GetInjected(const Asset<Template>& prefab, Vector3 position, Scope& scope);
};
