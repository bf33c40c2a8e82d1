#pragma once

class ComponentTypes;

// Makes tappable objects known to scene files.
void AddInteractionComponents(ComponentTypes& types);
