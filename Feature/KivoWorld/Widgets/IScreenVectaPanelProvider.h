#pragma once
#include "Widgets/IVectaPanelWidget.h"

// Lends the widgets of the one full-screen panel. All loans end when the scene composition unloads.
class IScreenVectaPanelProvider {
public:
    using WidgetTest = bool (*)(IVectaPanelWidget& widget);

    virtual ~IScreenVectaPanelProvider() = default;

    // Null when no widget of this type is free. Keep it as a Ref.
    template <class T>
    T* TryAcquireWidget() {
        return dynamic_cast<T*>(TryAcquireWidget([](IVectaPanelWidget& widget) { return dynamic_cast<T*>(&widget) != nullptr; }));
    }
    virtual IVectaPanelWidget* TryAcquireWidget(WidgetTest isWanted) = 0;
    // Hides it.
    virtual void ReleaseWidget(IVectaPanelWidget* widget) = 0;
};
