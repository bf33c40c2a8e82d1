#pragma once

class Assets;
class Documents;

// Teaches the documents the world's own elements, dresses them in its sheets, and lets them follow the app's theme.
void AddKivoWorldInterface(Documents& documents, Assets& assets);
