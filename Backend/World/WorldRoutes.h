#pragma once
#include <filesystem>

class RouteTable;

// The learner's world state and the day's content, from files below the folder.
void AddWorldRoutes(RouteTable& routes, const std::filesystem::path& data);
