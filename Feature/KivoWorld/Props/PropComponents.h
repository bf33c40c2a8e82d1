#pragma once

class ComponentTypes;

// Makes the props' reactions known to scene files.
void AddPropComponents(ComponentTypes& types);
