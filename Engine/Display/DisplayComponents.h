#pragma once

class ComponentTypes;

// Registers cameras, lights and renderers as component types for scene files.
void AddDisplayComponents(ComponentTypes& types);
