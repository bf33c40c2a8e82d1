// A glTF 2.0 file in the engine's own terms: left-handed, sRGB colors, texture coordinates from the lower left corner.
// Scenes and templates place one with "model"; see Scene/SceneReader.h.
#pragma once
#include "Display/MeshSimplifier.h"
#include "Models/ModelClip.h"

class Material;

struct Model {
    struct Node {
        std::string Name;
        int Parent = -1, Shape = -1;  // or none
        Vector3 Position{0}, Scale{1};
        Quaternion Rotation = NoRotation;
    };
    struct Shape {
        ::Mesh Mesh;
        std::vector<int> Looks;  // one for each part of the mesh
        std::vector<SimplerMesh> Simpler;
    };
    // A material of the file. "Water" stands for the nearest Materials/Water.json in or above the model's folder.
    // Without such a file it is drawn with its own base color and picture.
    struct Look {
        std::string Name;
        Color BaseColor = Color::White;
        std::string Png;
        std::shared_ptr<::Material> Material;
    };

    // A broken file throws an error that names it.
    static std::shared_ptr<Model> Load(Assets& assets, const std::string& path);

    std::vector<Node> Nodes;  // parents before their children
    std::vector<Shape> Shapes;
    std::vector<Look> Looks;
    std::vector<ModelClip> Clips;
};
