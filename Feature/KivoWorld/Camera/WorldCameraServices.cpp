/*
 * Adds the camera's signals and services to a scope, with the controller and the occluder fader
 * each registered behind an interface.
 */
#include "Camera/CameraController.h"
#include "Camera/CameraOccluderFader.h"
#include "Camera/CameraSignals.h"
#include "Messaging/SignalRows.h"

void AddWorldCameraSignals(Scope& scope) { AddSignals<PanToPositionSignal, CameraPanEndedSignal>(scope); }

void AddWorldCameraServices(Scope& scope) {
    scope.Register<CameraController>().As<ICameraController>();
    scope.Register<CameraOccluderFader>().As<ICameraOccluderFader>().EntryPoint();
}
