#pragma once

class ComponentTypes;

// The components of the application that scenes can name.
void AddCoreComponents(ComponentTypes& types);
