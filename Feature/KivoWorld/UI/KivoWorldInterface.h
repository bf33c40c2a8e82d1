#pragma once

class Assets;
class Documents;

// Teaches the documents the world's own elements, and dresses them in its sheets.
void AddKivoWorldInterface(Documents& documents, Assets& assets);
