#pragma once
#include "Widgets/AbstractVectaViewModelController.h"
#include "Widgets/IVectaPanelWidget.h"

class Element;

// The loudspeaker whose waves move while a voice plays. It lies on the screen's widget panel, over an element of a document.
class SpeakerVectaView final : public AbstractVectaViewModelController, public IVectaPanelWidget {
public:
    static constexpr const char* IsPlayingPath = "isPlaying";

    void Play() override;
    void Hide() override;
    void SetVoicePlaying(bool isPlaying) { SetBool(IsPlayingPath, isPlaying); }

    // Covers the anchor. The viewport is an element that fills the screen.
    void SetViewportBounds(const Element& viewport, const Element& anchor);
    // In fractions of the screen, from its top left.
    void SetViewportBounds(const Rect& bounds);

protected:
    bool RequiresViewModel() const override { return true; }

private:
    bool _isVisible = false;
};
