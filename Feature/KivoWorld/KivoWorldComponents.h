#pragma once

class ComponentTypes;

// Makes the world's components known to scene files.
void AddKivoWorldComponents(ComponentTypes& types);
