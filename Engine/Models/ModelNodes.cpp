/*
 * Builds a model's node tree as scene objects below a given object, with a renderer on those that
 * have a shape, and finds objects below another by name.
 */
#include "Models/ModelNodes.h"

#include "Display/MeshRenderer.h"
#include "Models/Model.h"
#include "Scene/SceneObject.h"

void AddModelNodes(const std::shared_ptr<Model>& model, SceneObject& object, const MaterialsByName& replacements,
                   const MakeChild& makeChild) {
    std::vector<SceneObject*> made;
    for (const auto& node : model->Nodes) {
        // A parent has to stand before its children in Nodes, since made holds only the nodes
        // built so far. A negative parent means the given object.
        auto& child = *made.emplace_back(&makeChild(node.Name, node.Parent < 0 ? object : *made[std::size_t(node.Parent)]));
        child.GetTransform().SetLocalPose(node.Position, node.Rotation, node.Scale);
        if (node.Shape < 0) continue;

        auto& shape = model->Shapes[std::size_t(node.Shape)];
        auto& renderer = child.Add<MeshRenderer>();
        // Pairing the model with the address of its part keeps the whole model alive while the
        // mesh is held.
        renderer.SetMesh({model, &shape.Mesh});
        if (!shape.Simpler.empty()) renderer.SetSimplerForms({model, &shape.Simpler});
        for (int slot = 0; const int index : shape.Looks) {
            const auto& look = model->Looks[std::size_t(index)];
            const auto replacement = replacements.find(look.Name);
            renderer.SetMaterial(replacement == replacements.end() ? look.Material : replacement->second, slot++);
        }
    }
}

// Searches depth first: everything below a child comes before the child's next sibling.
SceneObject* FindNode(const SceneObject& object, std::string_view name) {
    for (SceneObject* child : object.Children()) {
        if (child->Name == name) return child;
        if (SceneObject* found = FindNode(*child, name)) return found;
    }
    return nullptr;
}
