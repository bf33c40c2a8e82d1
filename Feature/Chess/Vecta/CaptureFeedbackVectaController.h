// Fires the burst of points gained or lost.
#pragma once
#include "UI/AbstractVectaController.h"

class CaptureFeedbackVectaController final : public AbstractVectaController {
public:
    // A widget that hasn't loaded yet bursts as soon as it has.
    void PlayBurst();

protected:
    // Clips may call PlayBurst.
    void OnSceneMessage(std::string_view method, const std::string& text) override;
    void RefreshWidgetBindings() override;

private:
    bool _gained = true;
    std::shared_ptr<VectaTrigger> _trigger;
    bool _playPending = false;

public:
    using Serialised = Extends<CaptureFeedbackVectaController, AbstractVectaController, &CaptureFeedbackVectaController::_gained>;
};
