// Builds objects from scene files and templates. An object is
// {"name", "active", "position", "rotation", "scale", "components": [{"type": "BoardView", …}], "children": […]}.
// With a "template" it starts as an object of that file, and components of the same class take the fields that are given here.
// With a "model" it gets that file's nodes as children; "materials": {"Paint": "Materials/Gold.json"} replaces some of theirs.
// "nodes": {"Door": {"components": […]}} says more about objects that came with either, by their name at any depth.
// "models": {"Body": "Cast/Mirra.glb"} gives objects of the template their models, to whose nodes the template may refer.
#pragma once
#include "Scene/Template.h"

#include <string>
#include <vector>

class Component;
class JsonPlace;
class Scene;
class SceneObject;
class Scenes;

class SceneReader {
public:
    explicit SceneReader(Scenes& scenes) : _scenes(scenes) {}

    // Neither runs a callback: the objects stay inactive until Scenes activates them.
    void Fill(Scene& scene, const std::string& path);
    void Fill(SceneObject& object, const Template& from);

private:
    struct Part {
        Component* component;
        Json fields;
        std::string place;
    };
    void ApplyTemplate(SceneObject& object, const Template& from, const Json& models = {});
    void Build(SceneObject& object, const Json& json, const JsonPlace& place);
    void AddModel(SceneObject& object, const Json& json, const JsonPlace& place);
    void AddComponent(SceneObject& object, const Json& json, const JsonPlace& place);
    void ReadComponents(SceneObject* top);

    Scenes& _scenes;
    std::vector<Part> _parts;
};
