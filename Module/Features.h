#pragma once

class Engine;

// Makes the components, artboards and interface elements of the core and of every feature known to an engine.
void AddFeatures(Engine& engine);
