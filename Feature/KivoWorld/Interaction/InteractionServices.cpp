/*
 * Sets up the signals for requested interactions and opened menus.
 */
#include "Interaction/InteractionSignals.h"
#include "Messaging/SignalRows.h"

void AddInteractionSignals(Scope& scope) { AddSignals<ExternalInteractionRequestedSignal, MenuOpenedSignal>(scope); }
