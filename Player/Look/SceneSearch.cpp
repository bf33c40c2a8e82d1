/*
 * Walks the objects of the running scenes and lists their scopes. The roots of the persistent
 * scene come first, then those of the others in their order, and both the visit and the scope
 * search build on that.
 */
#include "Look/SceneSearch.h"

#include "Scene/LifetimeScope.h"

static void VisitActive(SceneObject& object, const std::function<void(SceneObject&)>& visit) {
    // An inactive object ends the descent, so active children below it are left out too.
    if (!object.IsActive()) return;
    visit(object);
    for (SceneObject* child : object.Children()) VisitActive(*child, visit);
}

void EachActiveObject(Engine& engine, const std::function<void(SceneObject&)>& visit) {
    for (SceneObject* root : AllRoots(engine)) VisitActive(*root, visit);
}

std::vector<SceneObject*> AllRoots(Engine& engine) {
    const auto& scenes = engine.Get<Scenes>();
    std::vector<SceneObject*> roots = scenes.Persistent().Roots();
    for (const auto& scene : scenes.All()) roots.insert(roots.end(), scene->Roots().begin(), scene->Roots().end());
    return roots;
}

// A scope stands on a root object, and its scene is loaded after that of its parent.
std::vector<Scope*> ScopesFromInnermost(Engine& engine) {
    std::vector<Scope*> scopes{&engine.GetScope()};
    // Putting a later scope in front turns the order round: roots with scopes A and B give B, A
    // and last the engine's own.
    for (const SceneObject* root : AllRoots(engine))
        if (const auto* holder = root->Find<LifetimeScope>(); holder && holder->Container())
            scopes.insert(scopes.begin(), holder->Container());
    return scopes;
}
