/*
 * Registers the gallery's component types, then loads its scene additively in a task and holds it
 * until it is hidden.
 */
#include "Gallery/GalleryHost.h"

#include "Gallery/GalleryPages.h"
#include "Gallery/GallerySamples.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Scene/LifetimeScope.h"

void GalleryHost::ShowOwnScene(Engine& engine, std::function<void()> onShown) {
    auto& types = engine.Get<ComponentTypes>();
    types.Add<GalleryPages>();
    types.Add<GallerySamples>();
    types.Add<LifetimeScope>();
    _scenes = &engine.Get<Scenes>();
    Load(std::move(onShown)).Forget();
}

Task<> GalleryHost::Load(std::function<void()> onShown) {
    _scene = co_await _scenes->Load("Gallery", LoadMode::Additive, Activation::AtOnce, _showing);
    onShown();
}

void GalleryHost::HideOwnScene() {
    _showing.End();
    // The exchange empties the member, so hiding twice unloads the scene once.
    if (_scene) _scenes->Unload(std::exchange(_scene, nullptr)).Forget();
}
