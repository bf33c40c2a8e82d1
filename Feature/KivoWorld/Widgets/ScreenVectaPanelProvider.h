/*
 * Declares the lender that stands between borrowers and the pooled panel, and keeps no record of
 * loans itself.
 */
#pragma once
#include "Assets/Asset.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Scene/Template.h"
#include "Scenes/SceneSignals.h"
#include "Widgets/IScreenVectaPanelProvider.h"

class IPrefabPool;
class Scope;
class ScreenVectaPanel;

// Takes the panel from the pool when it is needed, and again after each change of scene.
class ScreenVectaPanelProvider final : public IScreenVectaPanelProvider, public IStartable, public Living {
public:
    ScreenVectaPanelProvider(const Asset<Template>& panelPrefab, IPrefabPool& pool, Scope& scope,
                             ISubscriber<SceneUnloadingSignal>& sceneUnloading);
    void Start() override;

    using IScreenVectaPanelProvider::TryAcquireWidget;
    // Without the using-declaration above, this override would hide the base's template of the
    // same name.
    IVectaPanelWidget* TryAcquireWidget(WidgetTest isWanted) override;
    void ReleaseWidget(IVectaPanelWidget* widget) override;

private:
    // Null when no prefab is assigned or its instance lacks the panel component.
    ScreenVectaPanel* TryGetPanel();

    Asset<Template> _panelPrefab;
    IPrefabPool& _pool;
    Scope& _scope;
    // Empty before the first fetch and after a scene unloads.
    Ref<ScreenVectaPanel> _panel;
};
