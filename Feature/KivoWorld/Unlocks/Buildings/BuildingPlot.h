#pragma once
#include "Records/Members.h"
#include "Scene/SceneObject.h"
#include "Tasks/Task.h"

class PlinthTileReveal;

// The building site of a locked building. In its build-in the dressing sinks away and a wave of tiles paves the plot.
class BuildingPlot final : public Component {
public:
    // Unlocking leaves a running build-in alone, since it ends that way by itself.
    void SetUnlocked(bool isUnlocked);
    // Ends when the building may come, while the build-in runs on. Cancelling leaves the plot unlocked.
    Task<> PlayBuildInAsync(CancelToken token);

private:
    struct Dressing {
        Ref<SceneObject> Object;
        Vector3 RestPosition, RestScale;
        bool IsActive;
    };

    void EnsureCollected();
    void ApplyRestState(bool isUnlocked);
    void CancelBuildIn();
    Task<> PlayBuildInToEndAsync(std::shared_ptr<CancelSource> buildIn);
    Task<> ClearDressingAsync(CancelToken token);
    Task<> ShrinkAndSinkAsync(Dressing prop, float delay, CancelToken token);
    Task<> PaveAsync(CancelToken token);

    Ref<SceneObject> _lockedStage;  // its children, but for the grass, are the dressing
    Ref<PlinthTileReveal> _tileReveal;
    float _sinkDepth = 0.3f, _shrinkDuration = 0.35f, _shrinkStagger = 0.06f;
    float _tileStartDelay = 0.3f, _buildingStartDelay = 1.2f;

    std::vector<Dressing> _props;
    bool _isCollected = false;
    std::shared_ptr<CancelSource> _buildIn;  // while one runs

public:
    using Serialised = Members<BuildingPlot, &BuildingPlot::_lockedStage, &BuildingPlot::_tileReveal, &BuildingPlot::_sinkDepth,
                               &BuildingPlot::_shrinkDuration, &BuildingPlot::_shrinkStagger, &BuildingPlot::_tileStartDelay,
                               &BuildingPlot::_buildingStartDelay>;
};
