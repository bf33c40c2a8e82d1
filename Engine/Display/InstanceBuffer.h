#pragma once
#include "Display/GraphicsResource.h"
#include "Maths/Vector.h"

#include <vector>

// Instance matrices that stay the same for many frames, and so are kept on the GPU. Call Changed() after a change.
class InstanceBuffer : public GraphicsResource {
public:
    std::vector<Matrix4> Places;
};
