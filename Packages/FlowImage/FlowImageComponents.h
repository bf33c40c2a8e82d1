#pragma once

class ComponentTypes;

// Lets scene files name the procedural image, its cores and its mutators.
void AddFlowImageComponents(ComponentTypes& types);
