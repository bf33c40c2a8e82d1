#pragma once

class ComponentTypes;

// Makes the colliders known to scene files.
void AddPhysicsComponents(ComponentTypes& types);
