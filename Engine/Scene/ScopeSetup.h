#pragma once
#include "Injection/Scope.h"

#include <optional>

// What the caller of a scene load adds to the scopes in that scene.
struct ScopeSetup {
    std::optional<Ref<Scope>> Parent;     // takes the place of each scope's own choice of a parent
    std::function<void(Scope&)> Install;  // adds rows after the scope's own, before it is built
};
