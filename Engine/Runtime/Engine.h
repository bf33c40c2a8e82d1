// The whole runtime as one object: made, stepped and ended by whoever embeds it. Several can live side by side.
#pragma once
#include "Assets/Assets.h"
#include "Loop/Loop.h"
#include "Scene/ComponentTypes.h"
#include "Scene/Scenes.h"

class Engine {
public:
    explicit Engine(std::string assetFolder = "Assets");
    ~Engine();
    Engine(const Engine&) = delete;

    // Runs one frame.
    void Step(double seconds = 1.0 / 60) { _loop.Step(seconds); }

    // A facility such as Scenes.
    template <class T>
    T& Get() {
        if constexpr (std::same_as<T, Scenes>)
            return *_scenes;
        else if constexpr (std::same_as<T, Assets>)
            return _assets;
        else if constexpr (std::same_as<T, ComponentTypes>)
            return _types;
        else if constexpr (std::same_as<T, Loop>)
            return _loop;
        else
            return *static_cast<T*>(Find(typeid(T)));
    }
    // Makes a further facility, which stays until the scenes have gone.
    template <class T, class... Arguments>
    T& Add(Arguments&&... arguments) {
        auto made = MakeAlone<T>(std::forward<Arguments>(arguments)...);
        _facilities.emplace_back(typeid(T), made);
        return *made;
    }

private:
    void* Find(std::type_index type) const;

    Loop _loop;
    Assets _assets;
    ComponentTypes _types;
    std::shared_ptr<Scenes> _scenes;
    std::vector<std::pair<std::type_index, std::shared_ptr<void>>> _facilities;
};
