/*
 * Fires the trigger for points gained or lost, as _gained says. PlayBurst may come before the
 * widget has loaded; the request is then kept until RefreshWidgetBindings finds the trigger.
 */
#include "Vecta/CaptureFeedbackVectaController.h"

#include "Activity/ChessLog.h"
#include "Activity/ChessWire.h"

void CaptureFeedbackVectaController::PlayBurst() {
    if (_trigger) return _trigger->Fire();
    // A flag, not a count: several early calls give one burst.
    _playPending = true;
}

void CaptureFeedbackVectaController::OnSceneMessage(std::string_view method, const std::string&) {
    if (method == "PlayBurst") PlayBurst();
}

void CaptureFeedbackVectaController::RefreshWidgetBindings() {
    const auto viewModel = Widget() ? Widget()->ViewModelInstance() : nullptr;
    if (!viewModel)
        return ChessLog.Error("CaptureFeedbackVectaController: the widget loaded without a point_indicator_vm instance");
    _trigger = viewModel->GetTrigger(_gained ? ChessWire::CorrectPointTrigger : ChessWire::IncorrectPointTrigger);
    // The exchange clears the request, so that a later refresh doesn't repeat the burst.
    if (_trigger && std::exchange(_playPending, false)) _trigger->Fire();
}
