#pragma once
#include "Server/RouteTable.h"

#include <filesystem>

// Serves the pictures below a folder, as "/pictures/Items/bread.png", and tells each day's content where those of its items are.
void AddPictureRoutes(RouteTable& routes, const std::filesystem::path& art);
