#pragma once

class ComponentTypes;
class VectaPlayer;

// What the chess scene's files can name.
void AddChessComponents(ComponentTypes& types);
void AddChessArtboards(VectaPlayer& player);
