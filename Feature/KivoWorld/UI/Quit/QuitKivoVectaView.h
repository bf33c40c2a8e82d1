#pragma once
#include "Canvas/Graphic.h"
#include "Widgets/AbstractVectaViewModelController.h"
#include "Widgets/IVectaPanelWidget.h"

// The mascot who is sad to see the learner go. Taps pass through the panel while it plays.
class QuitKivoVectaView final : public AbstractVectaViewModelController, public IVectaPanelWidget {
public:
    void Play() override;
    void Hide() override;
    // Fractions of the screen, from its top left.
    void SetViewportBounds(const Rect& bounds);

private:
    Ref<Graphic> _panelImage;
    bool _isPlaying = false;
    bool _raycastTarget = false;  // of the panel, before

public:
    using Serialised = Extends<QuitKivoVectaView, AbstractVectaViewModelController, &QuitKivoVectaView::_panelImage>;
};
