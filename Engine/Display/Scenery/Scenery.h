#pragma once
#include "Scene/Component.h"

// Says that the meshes on and below its object hardly ever move. They are then batched, and only they cast shadows.
// They may still be moved, hidden or changed at any time. The nearest Scenery above a mesh counts: disable one to
// take out what moves all the time. After changing the vertices of a mesh, set it on its renderers again.
class Scenery final : public Component {};
