/*
 * Names the quality fields and declares the provider that reads them from the levels on request.
 * It overrides only ValueOf, and the base's preview falls back to that, so an editor sees the same
 * values as the application.
 */
#pragma once
#include "Latchery/Providers/BaseInjectedFieldProvider.h"

class QualityLevels;

// A new member needs a case in ValueOf, or it reads as null.
enum class QualitySettingsField {
    CurrentQualityLevel,
    PixelLightCount,
    ShadowQuality,
    ShadowProjection,
    ShadowCascades,
    ShadowDistance,
    ShadowResolution,
    ShadowmaskMode,
    ShadowNearPlaneOffset,
    LodBias,
    AnisotropicFiltering,
    MasterTextureLimit,
    MaximumLODLevel,
    ParticleRaycastBudget,
    SoftParticles,
    SoftVegetation,
    VSyncCount,
    AntiAliasing,
    AsyncUploadTimeSlice,
    AsyncUploadBufferSize,
    AsyncUploadPersistentBuffer,
    RealtimeReflectionProbes,
    BillboardsFaceCameraPosition,
    ResolutionScalingFixedDPIFactor,
    StreamingMipmapsActive,
    StreamingMipmapsMemoryBudget,
    StreamingMipmapsRenderersPerFrame,
    StreamingMipmapsMaxLevelReduction,
    StreamingMipmapsAddAllCameras,
    StreamingMipmapsMaxFileIORequests,
    MaxQueuedFrames,
};

// The current quality level. Techniques that the engine doesn't have read as off or 0.
class QualitySettingsFieldProvider final : public BaseInjectedFieldProvider<QualitySettingsField> {
public:
    explicit QualitySettingsFieldProvider(const QualityLevels& levels) : _levels(levels) {}

private:
    FieldValue ValueOf(Field field) const override;

    // Held by reference, so the levels must outlive the provider. A viewer sees a new level when
    // it asks again.
    const QualityLevels& _levels;
};
