#pragma once
#include "Display/GraphicsResource.h"
#include "Maths/Vector.h"

#include <vector>

// Places of instances that stay the same for many frames, and so stay on the graphics card. Call Changed() after a change.
class InstanceBuffer : public GraphicsResource {
public:
    std::vector<Matrix4> Places;
};
