/*
 * Registers the pool's config and the pool itself, served as IPrefabPool. The config is
 * dereferenced here, so it must be set.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Injection/Scope.h"
#include "Pooling/PrefabPool.h"
#include "Scene/SceneObject.h"

void AddPoolingServices(Scope& scope, const KivoWorldSettings& settings, SceneObject& parent) {
    scope.RegisterInstance(*settings.PrefabPoolConfig);
    scope.Register<PrefabPool>(Named<"parent", Ref<SceneObject>>{parent}).As<IPrefabPool>().Eager();
}
