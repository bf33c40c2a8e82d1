#pragma once
#include "Scene/Component.h"
#include "Scene/Transform.h"

#include <string>

// An authored name of a place, which scenes and settings refer to.
struct AbstractLocatorKey {
    std::string Key;
};

// A named place in a scene, where something can be put.
class AbstractLocator : public Component {
public:
    virtual std::string Key() const = 0;
    Vector3 Position() const { return GetTransform().Position(); }
    Quaternion Rotation() const { return GetTransform().Rotation(); }
};
