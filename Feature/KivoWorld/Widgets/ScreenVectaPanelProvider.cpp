/*
 * Passes requests for widgets on to one pooled panel, which is fetched on first use and
 * remembered. When the scene unloads the reference is dropped, and the next request fetches a
 * panel again.
 */
#include "Widgets/ScreenVectaPanelProvider.h"

#include "Foundation/KivoWorldLog.h"
#include "Pooling/IPrefabPool.h"
#include "Scene/SceneObject.h"
#include "Widgets/ScreenVectaPanel.h"

ScreenVectaPanelProvider::ScreenVectaPanelProvider(const Asset<Template>& panelPrefab, IPrefabPool& pool, Scope& scope,
                                                   ISubscriber<SceneUnloadingSignal>& sceneUnloading)
    : _panelPrefab(panelPrefab), _pool(pool), _scope(scope) {
    sceneUnloading.Subscribe(*this, [this](const SceneUnloadingSignal&) { _panel = nullptr; });
}

void ScreenVectaPanelProvider::Start() {
    // Fetching the panel at the start lets its widgets load before the first request.
    if (auto* panel = TryGetPanel()) panel->WarmUp();
}

IVectaPanelWidget* ScreenVectaPanelProvider::TryAcquireWidget(WidgetTest isWanted) {
    auto* panel = TryGetPanel();
    return panel ? panel->TryAcquireWidget(isWanted) : nullptr;
}

void ScreenVectaPanelProvider::ReleaseWidget(IVectaPanelWidget* widget) {
    // Uses _panel directly: a widget returned after the scene has unloaded must not fetch a new
    // panel.
    if (_panel) _panel->ReleaseWidget(widget);
}

ScreenVectaPanel* ScreenVectaPanelProvider::TryGetPanel() {
    if (_panel) return _panel.Lock().get();
    if (!_panelPrefab) {
        KivoWorldLog.Error("No screen Vecta panel prefab is assigned on KivoWorldActivityLifecycleScope");
        return nullptr;
    }
    SceneObject& instance = _pool.GetInjected(_panelPrefab, Vector3(0), _scope);
    _panel = instance.Find<ScreenVectaPanel>();
    // An instance without the component goes back to the pool and _panel stays empty, so the
    // caller gets null and the next call tries again.
    if (!_panel) {
        KivoWorldLog.Error(instance.Name + " has no ScreenVectaPanel on its root");
        _pool.Release(&instance);
    }
    return _panel.Lock().get();
}
