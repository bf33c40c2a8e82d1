/*
 * Passes the injection as the first-create callback, so a reused instance isn't injected again,
 * even with another scope.
 */
#include "Pooling/IPrefabPool.h"

#include "Scene/SceneObject.h"

SceneObject& IPrefabPool::GetInjected(const Asset<Template>& prefab, Vector3 position, Scope& scope) {
    return Get(prefab, position, NoRotation, [&scope](SceneObject& instance) { instance.Inject(scope); });
}
