/*
 * Turns a path in a scene file into the object that it names, one step at a time, from the top or
 * from the object whose component is being read. Find needs the SceneReading that
 * SceneReader::ReadComponents puts behind the place and throws without it.
 */
#include "Scene/SceneForms.h"

#include "Scene/Scene.h"

#include <algorithm>

namespace {

SceneObject* Named(const std::vector<SceneObject*>& objects, std::string_view name) {
    const auto found = std::ranges::find(objects, name, &SceneObject::Name);
    return found == objects.end() ? nullptr : *found;
}

// No object is the top of the scene.
SceneObject* Follow(std::string_view path, const SceneReading& reading) {
    SceneObject* object = path.starts_with('/') ? reading.Template : reading.Object;
    while (!path.empty()) {
        const auto step = path.substr(0, path.find('/'));
        // The last step has no slash after it, so the count is held to what is left: for "Board"
        // that is 5, not 6.
        path.remove_prefix(std::min(step.size() + 1, path.size()));
        if (step.empty() || step == ".") continue;
        if (step == "..") {
            // Outside a template, ".." from a root object gives null, the top of the scene, and
            // one more fails.
            if (!object || object == reading.Template) return nullptr;
            object = object->Parent();
        } else {
            object = Named(object ? object->Children() : reading.Object->GetScene().Roots(), step);
            if (!object) return nullptr;
        }
    }
    return object;
}

}  // namespace

SceneObject* SceneReading::Find(const Json& json, const JsonPlace& place) {
    const auto* reading = dynamic_cast<SceneReading*>(&Of(place));
    if (!reading) throw JsonError(place.Path() + ": only components can refer to objects");
    std::string path;
    ReadScalar(json, path, place);
    if (path.empty()) return nullptr;
    SceneObject* found = Follow(path, *reading);
    if (!found) throw JsonError(place.Path() + ": there is no object \"" + path + "\"");
    return found;
}
