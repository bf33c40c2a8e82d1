/*
 * Registers the world's activity message filter in the given scope.
 */
#include "Host/KivoWorldActivityMessage.h"
#include "Injection/Scope.h"

void AddHostServices(Scope& scope) { scope.Register<KivoWorldActivityFilter>(); }
