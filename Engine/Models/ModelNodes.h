// The objects that stand for a model's nodes in a scene.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

class Material;
class SceneObject;
struct Model;

using MaterialsByName = std::map<std::string, std::shared_ptr<Material>>;
using MakeChild = std::function<SceneObject&(std::string name, SceneObject& parent)>;

// The model's top nodes become children of the object; nodes with a mesh get a MeshRenderer.
void AddModelNodes(const std::shared_ptr<Model>& model, SceneObject& object, const MaterialsByName& replacements,
                   const MakeChild& makeChild);

// The first object of that name at any depth below the given one, or nothing.
SceneObject* FindNode(const SceneObject& object, std::string_view name);
