// References in scene files: the path of an object, "/Board/Pieces" from the top of the file, "../Frame" from the object itself.
#pragma once
#include "Assets/Asset.h"
#include "Scene/SceneObject.h"

struct SceneReading : AssetReading {
    using AssetReading::AssetReading;
    static SceneObject* Find(const Json& json, const JsonPlace& place);

    SceneObject* Object = nullptr;    // whose component is being read
    SceneObject* Template = nullptr;  // the top of a template; in scene files that is the scene
};

// A Ref to a component or an interface takes the first match on that object.
template <class T>
struct JsonForm<Ref<T>> {
    static void Read(const Json& json, Ref<T>& value, const JsonPlace& place) {
        value = {};
        SceneObject* object = SceneReading::Find(json, place);
        if (!object) return;
        if constexpr (std::same_as<T, SceneObject>) {
            value = *object;
        } else {
            T* component = object->Find<T>();
            if (!component) place.Fail("the path of an object with a " + std::string(ShortTypeName<T>()), json);
            value = *component;
        }
    }
    static Json Write(const Ref<T>&, Dialect) { return {}; }
};
