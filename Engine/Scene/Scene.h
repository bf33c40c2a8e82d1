// A set of root objects that is loaded and unloaded together.
#pragma once
#include "Tasks/Living.h"

#include <string>

class SceneObject;
class Scope;

class Scene final : public Living {
public:
    explicit Scene(std::string name) : _name(std::move(name)) {}

    const std::string& Name() const { return _name; }
    const std::vector<SceneObject*>& Roots() const { return _roots; }
    // False while a load holds its activation back: until then no component of it runs.
    bool IsActivated() const { return _isActivated; }

private:
    friend class LifetimeScope;
    friend class SceneObject;
    friend class Scenes;
    std::string _name;
    std::vector<SceneObject*> _roots;
    Ref<Scope> _scope;  // the first that was built here
    bool _isActivated = true, _replacesOthers = false;
};
