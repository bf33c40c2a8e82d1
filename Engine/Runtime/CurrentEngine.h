#pragma once

class Engine;

// The engine of the current loop, or null. It is how a debugging tool finds the engine from within a callback; services and
// components are given theirs.
Engine* CurrentEngine();
