#pragma once

class Assets;
class Documents;

// Registers the world's element types and style sheets, and makes documents follow the app's theme.
void AddKivoWorldInterface(Documents& documents, Assets& assets);
