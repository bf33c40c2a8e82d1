/*
 * Registers this package's component classes with the ComponentTypes it is given, in three groups:
 * the image and its raycast filter, the cores, and the extensions together with TintGroup.
 */
#include "FlowImage/FlowImageComponents.h"

#include "FlowImage/Bevel/BevelCore.h"
#include "FlowImage/Cores/AudioEqualizerCore.h"
#include "FlowImage/Cores/BendCore.h"
#include "FlowImage/Cores/CircleCore.h"
#include "FlowImage/Cores/CropCore.h"
#include "FlowImage/Cores/ExtrusionCore.h"
#include "FlowImage/Cores/FrameCore.h"
#include "FlowImage/Cores/GradientCircleCore.h"
#include "FlowImage/Cores/GradientCore.h"
#include "FlowImage/Cores/LineCore.h"
#include "FlowImage/Cores/OutlineCore.h"
#include "FlowImage/Cores/PercentileCore.h"
#include "FlowImage/Cores/ProgressBarCore.h"
#include "FlowImage/Cores/RoundedCornerCore.h"
#include "FlowImage/Cores/SpotlightCore.h"
#include "FlowImage/Cores/StarburstCore.h"
#include "FlowImage/FlowImage.h"
#include "FlowImage/Mutators/AnimatedExtension.h"
#include "FlowImage/Mutators/BlurExtension.h"
#include "FlowImage/Mutators/GradientExtension.h"
#include "FlowImage/Mutators/TintExtension.h"
#include "FlowImage/Mutators/TintGroup.h"
#include "FlowImage/Mutators/WonkyExtension.h"
#include "FlowImage/SpriteMeshRaycastFilter.h"
#include "Scene/ComponentTypes.h"

// A new class needs its include above and a line here; without the line the code still compiles.
// Bases such as FlowImageCore and FlowImageMutator are left out, since their pure virtual
// OnPopulateMesh means that they can't be instantiated.
void AddFlowImageComponents(ComponentTypes& types) {
    types.Add<FlowImage>();
    types.Add<SpriteMeshRaycastFilter>();

    types.Add<AudioEqualizerCore>();
    types.Add<BendCore>();
    types.Add<BevelCore>();
    types.Add<CircleCore>();
    types.Add<CropCore>();
    types.Add<ExtrusionCore>();
    types.Add<FrameCore>();
    types.Add<GradientCircleCore>();
    types.Add<GradientCore>();
    types.Add<LineCore>();
    types.Add<OutlineCore>();
    types.Add<PercentileCore>();
    types.Add<ProgressBarCore>();
    types.Add<RoundedCornerCore>();
    types.Add<SpotlightCore>();
    types.Add<StarburstCore>();

    // The order here has no bearing on the order in which mutators are applied: FlowImage goes by
    // its own list.
    types.Add<AnimatedExtension>();
    types.Add<BlurExtension>();
    types.Add<GradientExtension>();
    types.Add<TintExtension>();
    types.Add<TintGroup>();
    types.Add<WonkyExtension>();
}
