#pragma once
#include "Maths/Vector.h"
#include "Pooling/IPoolable.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"
#include "Widgets/IScreenVectaPanelProvider.h"

class View;

// The full-screen panel with one widget of each kind. It is active only while some widget is on loan.
class ScreenVectaPanel final : public Component, public IPoolable {
public:
    // Gives the widgets a frame in which to load.
    void WarmUp();
    IVectaPanelWidget* TryAcquireWidget(IScreenVectaPanelProvider::WidgetTest isWanted);
    void ReleaseWidget(IVectaPanelWidget* widget);
    // Whether a touch there hits a widget; all others pass through the panel.
    bool IsRaycastLocationValid(Vector2 screenPoint, const View& view) const;

    void OnGetFromPool() override { ResetWidgets(); }
    void OnReturnToPool() override { ResetWidgets(); }

protected:
    void OnCreated() override { EnsureWidgetsCollected(); }

private:
    void EnsureWidgetsCollected();
    void ResetWidgets();
    void DeactivateUnlessLent();
    Task<> DeactivateAfterWidgetsStartAsync();

    std::vector<Ref<SceneObject>> _widgetBehaviours;
    std::vector<Ref<IVectaPanelWidget>> _widgets, _availableWidgets;
    bool _widgetsCollected = false;

public:
    using Serialised = Members<ScreenVectaPanel, &ScreenVectaPanel::_widgetBehaviours>;
};
