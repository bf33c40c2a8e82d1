#pragma once

class RouteTable;
class WorldService;

// The learner's world state, the day's content and the world's actions.
void AddWorldRoutes(RouteTable& routes, WorldService& world);
