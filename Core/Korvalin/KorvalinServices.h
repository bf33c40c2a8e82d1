#pragma once

class Scope;

// Adds the application's services that speak with the backend, in the order in which they have to start.
void AddKorvalinServices(Scope& scope);
