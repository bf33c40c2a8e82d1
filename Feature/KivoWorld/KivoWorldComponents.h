#pragma once

class ComponentTypes;
class VectaPlayer;

// Makes the world's components known to scene files, and its artboards to widgets.
void AddKivoWorldComponents(ComponentTypes& types);
void AddKivoWorldArtboards(VectaPlayer& player);
