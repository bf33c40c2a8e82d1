/*
 * Loads a model in three steps: the glTF file is read, each look gets its material, and the meshes
 * are sorted or simplified. The materials have to be there before the sorting, which asks them
 * whether they are see-through. A std::runtime_error on the way becomes an AssetError that begins
 * with the file's path.
 */
#include "Models/Model.h"

#include "Assets/Assets.h"
#include "Display/Material.h"
#include "Display/MeshOrder.h"
#include "Display/Texture.h"
#include "Models/Gltf/GltfReader.h"

namespace {

std::shared_ptr<Material> MaterialOf(const Model::Look& look, Assets& assets, const std::string& modelPath) {
    // The name becomes part of a path below, where a slash would lead to another folder.
    if (look.Name.contains('/')) throw std::runtime_error("a material can't be called \"" + look.Name + "\"");
    // For Models/Boats/Tug.glb this looks in Models/Boats/Materials, Models/Materials and
    // Materials, then stops, as the folder is empty. The nearest file wins.
    for (std::filesystem::path folder = modelPath; folder.has_relative_path();) {
        folder = folder.parent_path();
        const auto file = folder / "Materials" / (look.Name + ".json");
        if (assets.Has(file)) return assets.Load<Material>(file);
    }
    auto material = std::make_shared<Material>(assets.Load<Shader>("Shaders/World.glsl"));
    material->Name = look.Name;
    material->SetColor("_BaseColor", look.BaseColor);
    if (look.Png.empty()) return material;

    const auto picture = Texture::FromPng(look.Png, "the picture of " + look.Name);
    picture->Wrap = TextureWrap::Repeat;
    picture->Mipmaps = true;
    material->SetTexture("_MainTexture", picture);
    material->Enable("TEXTURED");
    return material;
}

// What lies behind glass or light is seen in the order of the triangles.
void SortScenery(Model::Shape& shape, const std::vector<Model::Look>& looks) {
    for (int part = 0; const int look : shape.Looks) {
        // See-through parts keep the order of triangles that the file gave them.
        if (!looks[std::size_t(look)].Material->State.IsSeeThrough()) SortTriangles(shape.Mesh, part);
        ++part;
    }
    SortVertices(shape.Mesh);
}

// What hangs on a joint belongs to a character, who is drawn in many sizes. All else is scenery, of which parts are in view.
void PrepareShapes(Model& model) {
    // Several nodes may show the same shape. It is prepared once, and the first node that has it
    // decides in which way.
    std::vector<bool> isReady(model.Shapes.size());
    for (const auto& node : model.Nodes) {
        if (node.Shape < 0 || isReady[std::size_t(node.Shape)]) continue;
        isReady[std::size_t(node.Shape)] = true;
        auto& shape = model.Shapes[std::size_t(node.Shape)];
        node.Parent < 0 ? SortScenery(shape, model.Looks) : void(shape.Simpler = SimplerFormsOf(shape.Mesh));
    }
}

}  // namespace

std::shared_ptr<Model> Model::Load(Assets& assets, const std::string& path) {
    try {
        auto model = std::make_shared<Model>(ReadGltf(assets.PathOf(path)));
        for (auto& look : model->Looks) look.Material = MaterialOf(look, assets, path);
        PrepareShapes(*model);
        return model;
    } catch (const std::runtime_error& error) { throw AssetError(assets.PathOf(path) + ": " + error.what()); }
}
