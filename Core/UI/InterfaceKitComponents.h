#pragma once

class ComponentTypes;

// Makes the interface kit and the theme's appliers known to scene files.
void AddInterfaceKitComponents(ComponentTypes& types);
