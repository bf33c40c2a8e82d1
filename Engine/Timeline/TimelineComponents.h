#pragma once

class ComponentTypes;

// Makes the director and the engine's own kinds of track known to scene files.
void AddTimelineComponents(ComponentTypes& types);
