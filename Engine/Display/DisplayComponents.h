#pragma once

class ComponentTypes;

// Makes what is seen in the world known to scene files.
void AddDisplayComponents(ComponentTypes& types);
