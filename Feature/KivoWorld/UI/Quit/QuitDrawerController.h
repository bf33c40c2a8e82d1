/*
 * Lends the quit drawer a mascot widget from the panel provider: the view's KivoRequested acquires
 * it, and Hidden or disabling this component gives it back.
 */
#pragma once
#include "UI/Quit/QuitDrawerView.h"
#include "Widgets/IScreenVectaPanelProvider.h"

// Borrows the sad mascot for as long as the drawer is shown.
class QuitDrawerController final : public Component {
public:
    void Construct(IScreenVectaPanelProvider& panelProvider) { _panelProvider = &panelProvider; }

protected:
    void OnEnabled() override {
        _view->KivoRequested.Subscribe(WhileActive(), [this] { ShowKivo(); });
        _view->Hidden.Subscribe(WhileActive(), [this] { ReleaseKivo(); });
    }
    void OnDisabled() override { ReleaseKivo(); }

private:
    void ShowKivo() {
        // A repeated request keeps the widget already held, so no second one is acquired without a
        // release.
        if (_kivo) return;
        _kivo = _panelProvider->TryAcquireWidget<QuitKivoVectaView>();
        _view->SetKivo(_kivo);
    }
    void ReleaseKivo() {
        // Emptying _kivo first makes a second release, such as Hidden followed by OnDisabled, do
        // nothing.
        const auto kivo = std::exchange(_kivo, nullptr).Lock();
        if (!kivo) return;
        if (_view) _view->SetKivo(nullptr);
        _panelProvider->ReleaseWidget(kivo.get());
    }

    Ref<QuitDrawerView> _view;
    IScreenVectaPanelProvider* _panelProvider = nullptr;
    Ref<QuitKivoVectaView> _kivo;

public:
    using Serialised = Members<QuitDrawerController, &QuitDrawerController::_view>;
};
