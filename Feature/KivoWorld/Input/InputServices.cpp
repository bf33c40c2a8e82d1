/*
 * Adds signals for taps, drags, pinches and presses, and registers InputHandler, which publishes
 * them, as an entry point.
 */
#include "Canvas/EventSystem.h"
#include "Input/Input.h"
#include "Input/InputHandler.h"
#include "Loop/Clocks.h"
#include "Messaging/SignalRows.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

void AddInputSignals(Scope& scope) { AddSignals<InputTapEvent, InputDragEvent, InputPinchEvent, InputPressEvent>(scope); }

void AddInputServices(Scope& scope) { scope.Register<InputHandler>().EntryPoint(); }
