#pragma once

class Learners;
class RouteTable;

// Login, the learner's own record, and recordings of their speech.
void AddAccountRoutes(RouteTable& routes, Learners& learners);
