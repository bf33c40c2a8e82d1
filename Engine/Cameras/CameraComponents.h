#pragma once

class ComponentTypes;

// Makes virtual cameras, their mixer and impulse sources known to scene files.
void AddCameraComponents(ComponentTypes& types);
