#pragma once

class ComponentTypes;

// Makes surfaces, ground and agents known to scene files.
void AddNavigationComponents(ComponentTypes& types);
