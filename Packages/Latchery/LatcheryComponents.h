#pragma once

class ComponentTypes;
class Scope;
struct ApplicationFacts;

// Lets scene files name the viewers, the modifiers and the provider of a number.
void AddLatcheryComponents(ComponentTypes& types);
// The rows of the application's scope through which viewers reach facts of the application, its quality level and the device.
void AddInjectedFieldProviders(Scope& scope, const ApplicationFacts& facts);
