/*
 * Registers the tracking coordinator under its interface, so that users of the scope needn't name
 * the concrete class.
 */
#include "Injection/Scope.h"
#include "Lifecycle/ActivityLoadTrackingContext.h"
#include "Tracking/KivoWorldTrackingCoordinator.h"
#include "Tracking/TrackingService.h"
#include "WorldLevel/IWorldScoreManager.h"

void AddTrackingServices(Scope& scope) { scope.Register<KivoWorldTrackingCoordinator>().As<IKivoWorldTrackingCoordinator>(); }
