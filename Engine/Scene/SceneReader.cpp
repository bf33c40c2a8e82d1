/*
 * Builds objects from the JSON of scene files and templates in two passes. Build makes the
 * objects, models and components and notes the components' fields in _parts; ReadComponents then
 * fills these in, when the objects that they refer to exist. A template inside a file runs both
 * passes in a reader of its own before the outer file adds its changes. OnFileRead comes last,
 * from Fill.
 */
#include "Scene/SceneReader.h"

#include "Assets/RecordAsset.h"
#include "Display/Material.h"
#include "Models/Model.h"
#include "Models/ModelNodes.h"
#include "Scene/ComponentTypes.h"
#include "Scene/IFileReadListener.h"
#include "Scene/Scenes.h"

#include <algorithm>

namespace {

// Optional fields tell "not given" from a value, so Build can leave what a template or model has
// set: without "scale" the scale stays.
struct ObjectRecord {
    std::string Name, Template;
    std::optional<bool> Active;
    std::optional<Vector3> Position, Scale;
    std::optional<Quaternion> Rotation;
    std::vector<Json> Components, Children;
    Json Model, Materials, Models, Nodes;
};

struct SceneRecord {
    std::vector<Json> Objects;
};

template <class Read>
void NamingTheFile(const std::string& file, Read&& read) {
    try {
        read();
    } catch (const JsonError& error) { throw AssetError(file + ": " + error.what()); }
}

void NotifyFileRead(SceneObject& top) {
    top.Each([](SceneObject& object) {
        for (const auto& component : object.Components()) {
            auto* listener = dynamic_cast<IFileReadListener*>(component.get());
            try {
                if (listener) listener->OnFileRead();
            } catch (const JsonError& error) { throw JsonError(object.Name + ": " + error.what()); }
        }
    });
}

// Walks the raw JSON, before any object is made from it, and loads the models and templates that
// it names. A Template holds them in Parts for as long as it lives.
void LoadParts(const Json& object, Assets& assets, std::vector<std::shared_ptr<void>>& parts) {
    if (const auto& path = object["model"].Text(); !path.empty()) parts.push_back(assets.Load<Model>(path, Retain::WhileHeld));
    if (const auto& path = object["template"].Text(); !path.empty())
        parts.push_back(assets.Load<Template>(path, Retain::WhileHeld));
    for (const auto& [name, model] : object["models"].Members())
        parts.push_back(assets.Load<Model>(model.Text(), Retain::WhileHeld));
    for (const Json& child : object["children"].Items()) LoadParts(child, assets, parts);
}

}  // namespace

std::shared_ptr<Template> Template::Load(Assets& assets, const std::string& path) {
    auto loaded = std::make_shared<Template>();
    loaded->File = assets.PathOf(path);
    NamingTheFile(loaded->File, [&] { loaded->Content = Json::Parse(assets.ReadBytes(path)); });
    LoadParts(loaded->Content, assets, loaded->Parts);
    return loaded;
}

void SceneReader::Fill(Scene& scene, const std::string& path) {
    Assets& assets = _scenes.GetAssets();
    NamingTheFile(assets.PathOf(path), [&] {
        const JsonPlace top(Dialect::Authored), objects(top, "objects");
        SceneRecord record;
        ReadValue(Json::Parse(assets.ReadBytes(path)), record, top);
        for (std::size_t index = 0; const Json& json : record.Objects)
            Build(_scenes.NewObject("", nullptr, scene), json, JsonPlace(objects, index++));
        ReadComponents(nullptr);
        for (SceneObject* root : scene.Roots()) NotifyFileRead(*root);
    });
}

// Only the outermost template notifies. Nested ones go through ApplyTemplate alone, so their
// components hear OnFileRead once, after the outer file's fields are read.
void SceneReader::Fill(SceneObject& object, const Template& from) {
    ApplyTemplate(object, from);
    NamingTheFile(from.File, [&] { NotifyFileRead(object); });
}

void SceneReader::ApplyTemplate(SceneObject& object, const Template& from, const Json& models) {
    NamingTheFile(from.File, [&] {
        const JsonPlace top(Dialect::Authored);
        Build(object, from.Content, top);
        for (const auto& [name, model] : models.Members()) {
            SceneObject* node = FindNode(object, name);
            if (!node) throw JsonError("there is no object \"" + name + "\" to give a model to");
            AddModel(*node, Json::Object{{"model", model}}, JsonPlace(top, name));
        }
        // After the models above, so that paths in the template can lead to nodes that these have
        // just added.
        ReadComponents(&object);
    });
}

void SceneReader::Build(SceneObject& object, const Json& json, const JsonPlace& place) {
    ObjectRecord record;
    ReadValue(json, record, place);
    if (!record.Template.empty()) {
        const auto from = _scenes.GetAssets().Load<Template>(record.Template);
        // The new reader has its own _parts. Its references are resolved against the template's
        // top, and AddComponent here can tell the template's components by their absence from this
        // reader's list.
        SceneReader(_scenes).ApplyTemplate(object, *from, record.Models);
    }
    if (record.Model.HasValue()) AddModel(object, json, place);
    if (!record.Name.empty()) object.Name = record.Name;
    object._activeSelf = record.Active.value_or(object._activeSelf);
    auto& transform = object.GetTransform();
    transform.SetLocalPose(record.Position.value_or(transform.LocalPosition()),
                           record.Rotation.value_or(transform.LocalRotation()), record.Scale.value_or(transform.LocalScale()));

    const JsonPlace components(place, "components"), children(place, "children"), nodes(place, "nodes");
    // Comes before this record's children are built, so a name finds what the template or model
    // brought, not a child listed here.
    for (const auto& [name, more] : record.Nodes.Members()) {
        SceneObject* node = FindNode(object, name);
        if (!node) throw JsonError(nodes.Path() + ": there is no node \"" + name + "\"");
        Build(*node, more, JsonPlace(nodes, name));
    }
    for (std::size_t index = 0; const Json& component : record.Components)
        AddComponent(object, component, JsonPlace(components, index++));
    for (std::size_t index = 0; const Json& child : record.Children)
        Build(_scenes.NewObject("", &object, object.GetScene()), child, JsonPlace(children, index++));
}

void SceneReader::AddModel(SceneObject& object, const Json& json, const JsonPlace& place) {
    // The model and materials are read with this reading behind their place; the old path is
    // carried over for error messages.
    AssetReading reading(_scenes.GetAssets());
    const std::string path = place.Path();
    const JsonPlace file(Dialect::Authored, &reading), here(file, path);
    Asset<Model> model;
    ReadValue(json["model"], model, JsonPlace(here, "model"));
    if (!model) return;

    MaterialsByName replacements;
    const JsonPlace materials(here, "materials");
    for (const auto& [name, replacement] : json["materials"].Members()) {
        // A misspelt material fails the load here instead of being left without effect.
        if (std::ranges::find(model->Looks, name, &Model::Look::Name) == model->Looks.end())
            throw JsonError(materials.Path() + ": the model has no material \"" + name + "\"");
        Asset<Material> material;
        ReadValue(replacement, material, JsonPlace(materials, name));
        replacements[name] = material.Share();
    }
    AddModelNodes(model.Share(), object, replacements, [this](std::string name, SceneObject& parent) -> SceneObject& {
        return _scenes.NewObject(std::move(name), &parent, parent.GetScene());
    });
}

void SceneReader::AddComponent(SceneObject& object, const Json& json, const JsonPlace& place) {
    const std::string& name = json["type"].Text();
    const auto* type = _scenes.Types().Find(name);
    if (!type) throw JsonError(place.Path() + ": there is no component \"" + name + "\"");

    // One that came with a template takes the fields given here; each one given here is a component of its own.
    const auto isFromTemplate = [&](const auto& present) {
        return std::ranges::find(_parts, present.get(), &Part::component) == _parts.end();
    };
    const auto& present = object.Components();
    // If a template brings one BoardView and the file lists two, the first entry takes the
    // template's and puts it in _parts; the second finds none left and attaches a new one. The
    // kind must be the same: a derived class doesn't match.
    const auto found =
        std::ranges::find_if(present, [&](const auto& one) { return one->_kind == type->Kind && isFromTemplate(one); });
    Component* component = found != present.end() ? found->get() : &object.Attach(type->Make(object), *type->Kind);

    // "enabled" is set on the component itself and taken out of the copy, so it isn't read as a
    // field of the class.
    Json fields = json;
    if (fields.Remove("enabled")) component->_enabled = json["enabled"].Bool(true);
    // The path is stored as text because the places on the stack are gone when ReadComponents
    // runs.
    _parts.push_back({component, std::move(fields), place.Path()});
}

// Once everything is there, so that references may point anywhere.
void SceneReader::ReadComponents(SceneObject* top) {
    SceneReading reading(_scenes.GetAssets());
    reading.Template = top;
    const JsonPlace file(Dialect::Authored, &reading);
    for (const Part& part : _parts) {
        // Relative paths start from this object, so it must be set before each Read.
        reading.Object = &part.component->Object();
        _scenes.Types().Find(part.component->_kind->Name)->Read(part.fields, *part.component, JsonPlace(file, part.place));
    }
}
