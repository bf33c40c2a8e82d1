#pragma once

class Scope;

// A bus for each signal of the world. Each signal is declared in the folder of the domain that it speaks of.
void AddWorldSignals(Scope& scope);
