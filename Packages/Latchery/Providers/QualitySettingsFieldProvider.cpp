/*
 * Describes the current quality level as a set of named fields. Shadows, samples and resolution
 * come from the level's picture settings, while the remaining techniques are constants. No result
 * is kept between calls, so a change of level shows at the next request.
 */
#include "Latchery/Providers/QualitySettingsFieldProvider.h"

#include "Runtime/QualityLevels.h"

FieldValue QualitySettingsFieldProvider::ValueOf(Field field) const {
    const PictureQuality& picture = _levels.CurrentLevel().Picture;
    const int level = _levels.Current(), mapSize = picture.ShadowMapSize;
    switch (field) {
        case Field::CurrentQualityLevel:
            // With three names, levels 0 to 2 give a name, while −1 and 3 give "Invalid" instead
            // of a read outside the list.
            return level >= 0 && level < std::ssize(_levels.Names()) ? _levels.Names()[level] : "Invalid";
        case Field::ShadowQuality:
            // Size 0 is tested first, so a level without a shadow map reads as "Disable" even if
            // soft shadows are set.
            return mapSize == 0 ? "Disable" : picture.SoftShadows ? "All" : "HardOnly";
        case Field::ShadowResolution:
            // The bounds are inclusive: 1024 is "Medium" and 1025 is "High".
            return mapSize <= 512 ? "Low" : mapSize <= 1024 ? "Medium" : mapSize <= 2048 ? "High" : "VeryHigh";
        case Field::ShadowCascades:
            return mapSize == 0 ? 0 : 1;
        case Field::AntiAliasing:
            return picture.Samples;
        case Field::ResolutionScalingFixedDPIFactor:
            return picture.Resolution;

        case Field::ShadowProjection:
            return "StableFit";  // the map covers the scenery, wherever the camera is
        case Field::ShadowmaskMode:
            return "None";
        case Field::AnisotropicFiltering:
            return "Disable";
        case Field::LodBias:
            return 1.0f;
        case Field::VSyncCount:
        case Field::MaxQueuedFrames:
            return 1;

        case Field::ShadowDistance:
        case Field::ShadowNearPlaneOffset:
        case Field::StreamingMipmapsMemoryBudget:
            // These are built from a float, the next group from an int and the last from a bool,
            // so moving a field between groups changes its type.
            return 0.0f;
        case Field::PixelLightCount:
        case Field::MasterTextureLimit:
        case Field::MaximumLODLevel:
        case Field::ParticleRaycastBudget:
        case Field::AsyncUploadTimeSlice:
        case Field::AsyncUploadBufferSize:
        case Field::StreamingMipmapsRenderersPerFrame:
        case Field::StreamingMipmapsMaxLevelReduction:
        case Field::StreamingMipmapsMaxFileIORequests:
            return 0;
        case Field::SoftParticles:
        case Field::SoftVegetation:
        case Field::AsyncUploadPersistentBuffer:
        case Field::RealtimeReflectionProbes:
        case Field::BillboardsFaceCameraPosition:
        case Field::StreamingMipmapsActive:
        case Field::StreamingMipmapsAddAllCameras:
            return false;
    }
    return {};
}
