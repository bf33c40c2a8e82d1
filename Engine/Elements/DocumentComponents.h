#pragma once

class ComponentTypes;

// For scene files: documents on the screen and in the world.
void AddDocumentComponents(ComponentTypes& types);
