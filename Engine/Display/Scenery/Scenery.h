#pragma once
#include "Scene/Component.h"

// Says that the meshes on and below its object hardly ever move. They are then drawn together, and only they throw shadows.
// Moving, hiding or changing one of them all the same needs no care. The nearest one above a mesh counts: disable one to
// take out what moves all the time. After changing the vertices of a mesh, set it on its renderers again.
class Scenery final : public Component {};
