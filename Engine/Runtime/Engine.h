// The whole runtime as one object: made, stepped and ended by whoever embeds it. Several can live side by side.
#pragma once
#include "Injection/Scope.h"
#include "Scene/Scenes.h"

class Engine {
public:
    Engine();
    ~Engine();
    Engine(const Engine&) = delete;

    // Runs one frame.
    void Step();

    // A facility such as Scenes.
    template <class T>
    T& Get() {
        if constexpr (std::same_as<T, Scenes>)
            return *_scenes;
        else
            return _scope->Get<T>();
    }
    Scope& GetScope() { return *_scope; }

private:
    Loop _loop;
    OwnedScope _scope;
    std::unique_ptr<Scenes> _scenes;
};
