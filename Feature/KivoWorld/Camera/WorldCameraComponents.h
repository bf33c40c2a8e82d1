#pragma once

class ComponentTypes;

// Makes the world's camera behaviours known to scene files.
void AddWorldCameraComponents(ComponentTypes& types);
