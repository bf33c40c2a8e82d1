/*
 * Registers one feature gate manager under both its reading and switching interfaces.
 */
#include "Foundation/FeatureGates.h"
#include "Injection/Scope.h"
#include "Storage/Preferences.h"

void AddFoundationServices(Scope& scope) { scope.Register<FeatureGateManager>().As<IFeatureGates, IFeatureGatesDebug>(); }
