/*
 * Turns a glTF file into a Model: tinygltf parses the bytes, then the looks, the shapes, the nodes
 * of one scene and the clips are copied over in that order. Looks come first, as shapes refer to
 * them by index and may add a default one behind them. Positions, normals, rotations and animation
 * keys are mirrored on the way, and the triangles are turned round to match. Indices from the file
 * are checked before use, and one that points nowhere ends the reading with a std::runtime_error.
 */
#include "Models/Gltf/GltfReader.h"

#include "Models/Gltf/GltfAccessor.h"
#include "Storage/Files.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <optional>

#include <glm/gtc/quaternion.hpp>
#include <tiny_gltf.h>

namespace {

// glTF is right-handed. Mirroring x makes it ours, and keeps a model's front on +z.
Vector3 Mirrored(const Vector3& vector) { return {-vector.x, vector.y, vector.z}; }
// A mirror in x keeps turns about the x axis and reverses those about y and z: a quarter turn
// about y, (0, 0.707, 0, 0.707), becomes (0, -0.707, 0, 0.707).
Vector4 MirroredRotation(const Vector4& turn) { return Normalized(Vector4(turn.x, -turn.y, -turn.z, turn.w)); }

float ToSrgb(float linear) { return linear <= 0.0031308f ? linear * 12.92f : 1.055f * std::pow(linear, 1 / 2.4f) - 0.055f; }

// By table, since there is one for each vertex.
Color32 ToSrgbBytes(const Vector4& linear) {
    // The table has one entry more than there are steps, so that 1.0 finds its own at index 4096.
    constexpr int steps = 4096;
    static const auto table = [] {
        std::array<std::uint8_t, steps + 1> bytes{};
        for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = std::uint8_t(std::lround(ToSrgb(float(i) / steps) * 255));
        return bytes;
    }();
    const auto scaled = [](float value, int most) {
        // Negative numbers and NaN fail the comparison and give 0, and what is above 1 is cut, so
        // the result is a valid index. A linear 0.5 is step 2048, for which the table holds 188.
        return value > 0 ? std::size_t(std::min(value, 1.0f) * float(most) + 0.5f) : 0;
    };
    // Alpha isn't a color and stays linear: 0.5 becomes 128.
    return {table[scaled(linear.x, steps)], table[scaled(linear.y, steps)], table[scaled(linear.z, steps)],
            std::uint8_t(scaled(linear.w, 255))};
}

// Numbers that the list lacks keep their value from `absent`, so an empty list gives `absent` as
// it is.
Vector4 VectorOf(const std::vector<double>& numbers, Vector4 absent) {
    for (int i = 0; i < 4 && i < std::ssize(numbers); ++i) absent[i] = float(numbers[std::size_t(i)]);
    return absent;
}

// Pictures stay as they are in the file; only those that are used get decoded.
bool KeepPicture(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes, int size, void*) {
    image->image.assign(bytes, bytes + size);
    return true;
}

// Whoever walks through a file or a model calls themselves for each level. No sensible one has so many.
constexpr int MostLevels = 200;

// Has to run before the parser, which would go down the levels itself. It only counts brackets
// outside quoted text and leaves all other mistakes in the JSON to the parser.
void CheckNesting(std::string_view json) {
    int level = 0;
    bool isInText = false;
    for (std::size_t at = 0; at < json.size(); ++at) {
        const char letter = json[at];
        if (letter == '"') isInText = !isInText;
        // Skips the letter after a backslash, so that an escaped quote doesn't end the text and
        // brackets behind it aren't counted.
        if (isInText && letter == '\\') ++at;
        if (isInText) continue;
        if (letter == '{' || letter == '[') ++level;
        if (letter == '}' || letter == ']') --level;
        if (level > MostLevels) throw std::runtime_error("it is nested too deeply");
    }
}

// A binary file has a header of 12 bytes, then the length and the kind of its JSON, which comes next.
std::string_view JsonOfBinary(std::string_view bytes) {
    // Too short for both headers (12 + 8 bytes): the empty text passes the nesting check, and the
    // parser judges the file.
    if (bytes.size() < 20) return {};
    std::uint32_t length = 0;
    std::memcpy(&length, bytes.data() + 12, sizeof length);
    // A length that goes beyond the end is cut by substr to what is there.
    return bytes.substr(20, length);
}

// A file may come from anywhere, so it can't name others: all that belongs to it has to be inside.
tinygltf::Model Parse(const std::string& path) {
    const auto bytes = ReadFile(path);
    if (!bytes) throw std::runtime_error("can't be read");
    const bool isText = path.ends_with(".gltf");
    CheckNesting(isText ? *bytes : JsonOfBinary(*bytes));
    tinygltf::TinyGLTF parser;
    parser.SetImageLoader(KeepPicture, nullptr);
    // These callbacks find and read nothing, so the parser can't open another file that this one
    // names.
    parser.SetFsCallbacks({.FileExists = [](const std::string&, void*) { return false; },
                           .ExpandFilePath = [](const std::string& name, void*) { return name; },
                           .ReadWholeFile = [](auto*, auto*, const std::string&, void*) { return false; }});
    tinygltf::Model file;
    std::string error, warning;
    const auto size = unsigned(bytes->size());
    const bool isRead = isText ? parser.LoadASCIIFromString(&file, &error, &warning, bytes->data(), size, "")
                               : parser.LoadBinaryFromMemory(&file, &error, &warning,
                                                             reinterpret_cast<const unsigned char*>(bytes->data()), size);
    // Only the first line of the parser's errors is passed on. Without a line break, find returns
    // npos and substr takes the whole text.
    if (!isRead) throw std::runtime_error(error.substr(0, error.find('\n')));
    for (const auto& image : file.images)
        if (!image.uri.empty()) throw std::runtime_error("the picture " + image.uri + " isn't inside");
    // Only extensions that the file can't do without are refused; those it merely uses are ignored
    // here.
    if (!file.extensionsRequired.empty()) throw std::runtime_error(file.extensionsRequired[0] + " isn't supported");
    return file;
}

class GltfReader {
public:
    // _isPlaced takes its size from _file, which works because _file is declared, and therefore
    // built, first.
    explicit GltfReader(const std::string& path) : _file(Parse(path)), _isPlaced(_file.nodes.size()) {}

    // Moves the finished model out, hence the &&: the reader is used up by it.
    Model Read() && {
        for (const auto& material : _file.materials) AddLook(material);
        _model.Shapes.reserve(_file.meshes.size());
        for (const auto& mesh : _file.meshes) AddShape(mesh);
        // Without a default scene the index is -1, which becomes 0, the first scene. Nodes that
        // this scene doesn't reach are left out of the model.
        for (const int node : GltfItem(_file.scenes, std::max(_file.defaultScene, 0), "scene").nodes) AddNode(node, -1, 1);
        for (const auto& animation : _file.animations) AddClip(animation);
        return std::move(_model);
    }

private:
    void AddLook(const tinygltf::Material& material) {
        const auto& surface = material.pbrMetallicRoughness;
        const Vector4 color = VectorOf(surface.baseColorFactor, Vector4(1));
        // The file's base color is linear, so red, green and blue are converted, while alpha is
        // taken as it is.
        Model::Look look{.Name = material.name, .BaseColor = {ToSrgb(color.x), ToSrgb(color.y), ToSrgb(color.z), color.w}};
        if (const int texture = surface.baseColorTexture.index; texture >= 0) {
            const auto& bytes = GltfItem(_file.images, GltfItem(_file.textures, texture, "texture").source, "image").image;
            look.Png.assign(bytes.begin(), bytes.end());
        }
        _model.Looks.push_back(std::move(look));
    }

    // Primitives without a material share one white look behind the file's own. With 3 materials
    // it gets index 3: Looks has 3 entries the first time and 4 from then on, so it is added once.
    // This counts on AddLook having run for each material.
    int LookOf(const tinygltf::Primitive& primitive) {
        if (primitive.material >= 0) {
            GltfItem(_file.materials, primitive.material, "material");
            return primitive.material;
        }
        if (_model.Looks.size() == _file.materials.size()) _model.Looks.push_back({.Name = "Default"});
        return int(_file.materials.size());
    }

    void AddShape(const tinygltf::Mesh& from) {
        auto& shape = _model.Shapes.emplace_back();
        shape.Mesh.Name = from.name;
        for (const auto& primitive : from.primitives) {
            if (primitive.mode != TINYGLTF_MODE_TRIANGLES)
                throw std::runtime_error("\"" + from.name + "\" isn't made of triangles");
            // A primitive counts its vertices from 0 but shares the mesh's lists with those before
            // it, so its indices are moved up by this much.
            const auto first = std::uint32_t(shape.Mesh.Positions.size());
            AddVertices(primitive, shape.Mesh);
            AddTriangles(primitive, first, shape.Mesh);
            shape.Looks.push_back(LookOf(primitive));
        }
        const auto count = shape.Mesh.Positions.size();
        // The last primitives may lack colors or texture coordinates that an earlier one had,
        // which leaves these lists shorter than the positions.
        if (!shape.Mesh.Colors.empty()) shape.Mesh.Colors.resize(count, NoColor);
        if (!shape.Mesh.Uvs[0].empty()) shape.Mesh.Uvs[0].resize(count);
        if (shape.Mesh.Normals.size() < count) shape.Mesh.RecalculateNormals();
        shape.Mesh.GetBounds();  // measured here, off the main thread
    }

    void AddVertices(const tinygltf::Primitive& primitive, Mesh& mesh) const {
        const auto first = mesh.Positions.size();
        // Appends one attribute to a list that runs in step with Positions. The resize also fills
        // the gap left by earlier primitives without it: if the first has 100 vertices and no
        // colors, the second's colors start at 100, behind 100 white ones. If the second has 50
        // positions but 40 colors, 140 isn't 150 and the mesh is refused.
        const auto add = [&]<class T>(const char* attribute, std::vector<T>& list, T absent, auto convert) {
            const auto found = primitive.attributes.find(attribute);
            if (found == primitive.attributes.end()) return;
            const GltfAccessor values(_file, found->second);
            list.resize(first + values.Count(), absent);
            if (list.size() != mesh.Positions.size())
                throw std::runtime_error("\"" + mesh.Name + "\" doesn't have one " + attribute + " for each position");
            for (std::size_t i = 0; i < values.Count(); ++i) list[first + i] = convert(values.Vector(i));
        };
        // Positions have to come first, since the other lists are measured against them.
        add("POSITION", mesh.Positions, Vector3(0), Mirrored);
        add("NORMAL", mesh.Normals, Axis::Up, Mirrored);
        add("COLOR_0", mesh.Colors, NoColor, ToSrgbBytes);
        // glTF counts v from the top and the engine from the bottom: 0.25 becomes 0.75.
        add("TEXCOORD_0", mesh.Uvs[0], Vector4(0), [](const Vector4& uv) { return Vector4(uv.x, 1 - uv.y, 0, 0); });
    }

    void AddTriangles(const tinygltf::Primitive& primitive, std::uint32_t firstVertex, Mesh& mesh) const {
        const auto vertices = mesh.Positions.size() - firstVertex, first = mesh.Indices.size();
        const auto listed = primitive.indices < 0 ? std::nullopt : std::optional(GltfAccessor(_file, primitive.indices));
        // Without an index list the vertices are used in their order. What doesn't fill a whole
        // triangle is dropped: 8 indices become 6.
        const auto count = (listed ? listed->Count() : vertices) / 3 * 3;
        mesh.Indices.resize(first + count);
        for (std::size_t i = 0; i < count; ++i) {
            const auto index = listed ? listed->Integer(i) : std::uint32_t(i);
            // Compared with this primitive's own vertices before the offset is added, so an index
            // can't reach past them.
            if (index >= vertices) throw std::runtime_error("\"" + mesh.Name + "\" has no vertex " + std::to_string(index));
            mesh.Indices[first + i] = firstVertex + index;
        }
        // The mirror turned them inside out.
        for (auto i = first; i < first + count; i += 3) std::swap(mesh.Indices[i + 1], mesh.Indices[i + 2]);
        // Added even if there are no triangles, so that parts and the shape's looks stay in step.
        mesh.Parts.push_back({std::uint32_t(first), std::uint32_t(count)});
    }

    // Adds a node and then its children, so that a parent stands before them and its index is
    // known. A node that is met twice, through two parents or in a circle, is refused, which also
    // makes sure that the walk ends.
    void AddNode(int index, int parent, int level) {
        const auto& from = GltfItem(_file.nodes, index, "node");
        if (_isPlaced[std::size_t(index)]) throw std::runtime_error("\"" + from.name + "\" has more than one parent");
        if (level > MostLevels) throw std::runtime_error("its nodes are nested too deeply");
        _isPlaced[std::size_t(index)] = true;
        // Only checks that the mesh exists. The index itself can be kept, since Shapes has one
        // entry for each mesh in the same order.
        if (from.mesh >= 0) GltfItem(_file.meshes, from.mesh, "mesh");

        Model::Node node{.Name = from.name, .Parent = parent, .Shape = from.mesh};
        SetPose(from, node);
        _model.Nodes.push_back(std::move(node));
        // An index and not a reference, since adding the children may move the vector's contents.
        const int own = int(_model.Nodes.size()) - 1;
        for (const int child : from.children) AddNode(child, own, level + 1);
    }

    static void SetPose(const tinygltf::Node& from, Model::Node& node) {
        Vector4 position = VectorOf(from.translation, Vector4(0)), turn = VectorOf(from.rotation, {0, 0, 0, 1});
        node.Scale = VectorOf(from.scale, Vector4(1));
        // A matrix takes the place of the separate position, rotation and scale, so it has to be
        // split into them.
        if (from.matrix.size() == 16) {
            Matrix4 matrix;
            // The numbers come column by column: number 13 is column 3, row 1, the y of the
            // position.
            for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = float(from.matrix[std::size_t(i)]);
            glm::mat3 axes(matrix);
            // A negative determinant means a mirrored matrix, which no rotation can express, so
            // the mirror goes into the scale. With an x axis of (-1, 0, 0) and the others plain,
            // the scale becomes (-1, -1, -1) and the axes that remain are a half turn about x.
            const float sign = glm::determinant(axes) < 0 ? -1 : 1;
            for (int axis = 0; axis < 3; ++axis) {
                node.Scale[axis] = Length(axes[axis]) * sign;
                axes[axis] = Normalized(axes[axis]) * sign;
            }
            const auto rotation = glm::quat_cast(axes);
            position = matrix[3];
            turn = {rotation.x, rotation.y, rotation.z, rotation.w};
        }
        // Mirroring comes last, for both ways of giving a pose. The scale needs none, since it
        // works along the node's own axes.
        turn = MirroredRotation(turn);
        node.Position = Mirrored(position);
        // The file's order is x, y, z, w, while Quaternion takes w first.
        node.Rotation = {turn.w, turn.x, turn.y, turn.z};
    }

    void AddClip(const tinygltf::Animation& animation) {
        using enum ModelClip::Channel;
        static const std::map<std::string, ModelClip::Channel> channels{
            {"translation", Position}, {"rotation", Rotation}, {"scale", Scale}};
        ModelClip clip{.Name = animation.name};
        for (const auto& channel : animation.channels) {
            const auto moves = channels.find(channel.target_path);
            // Channels that move something else, such as morph weights, are left out.
            if (moves == channels.end()) continue;
            ModelClip::Track track{.Node = GltfItem(_file.nodes, channel.target_node, "node").name, .Moves = moves->second};
            AddKeys(GltfItem(animation.samplers, channel.sampler, "sampler"), track);
            // There is a last time, since GltfAccessor refuses an empty list and AddKeys adds one
            // entry for each of its times.
            clip.Length = std::max(clip.Length, track.Times.back());
            clip.Tracks.push_back(std::move(track));
        }
        _model.Clips.push_back(std::move(clip));
    }

    // Of a spline only the values count; it has a tangent before and after each.
    void AddKeys(const tinygltf::AnimationSampler& sampler, ModelClip::Track& track) const {
        const GltfAccessor times(_file, sampler.input), values(_file, sampler.output);
        const std::size_t perKey = sampler.interpolation == "CUBICSPLINE" ? 3 : 1;
        if (values.Count() != times.Count() * perKey)
            throw std::runtime_error("a track of \"" + track.Node + "\" doesn't have one value for each time");
        track.IsStepped = sampler.interpolation == "STEP";
        for (std::size_t i = 0; i < times.Count(); ++i) {
            // The middle one of each three in a spline: key 2 is entry 2 * 3 + 1 = 7, between its
            // tangents 6 and 8. Otherwise perKey / 2 is 0 and key 2 is entry 2.
            Vector4 value = values.Vector(i * perKey + perKey / 2);
            if (track.Moves == ModelClip::Channel::Position) value = Vector4(Mirrored(value), 0);
            if (track.Moves == ModelClip::Channel::Rotation) value = MirroredRotation(value);
            track.Times.push_back(times.Vector(i).x);
            track.Values.push_back(value);
        }
    }

    static constexpr Color32 NoColor{255, 255, 255, 255};

    const tinygltf::Model _file;
    std::vector<bool> _isPlaced;
    Model _model;
};

}  // namespace

Model ReadGltf(const std::string& file) { return GltfReader(file).Read(); }
