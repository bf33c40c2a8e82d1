#pragma once

class ComponentTypes;

// Makes canvases and what is on them known to scene files.
void AddCanvasComponents(ComponentTypes& types);
