#pragma once

class ComponentTypes;
class VectaPlayer;

// Makes the reward chest known to scene files, and its drawings to their widgets.
void AddUpgradableChestComponents(ComponentTypes& types);
void AddUpgradableChestArtboards(VectaPlayer& player);
