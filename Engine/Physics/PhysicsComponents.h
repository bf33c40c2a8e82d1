#pragma once

class ComponentTypes;

// Makes the colliders and the rigid body known to scene files.
void AddPhysicsComponents(ComponentTypes& types);
