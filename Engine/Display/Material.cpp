/*
 * Builds a material from its file and keeps its keywords sorted. The constructor first takes
 * defaults and state from the shader, then Load lays the file's values over them.
 */
#include "Display/Material.h"

#include "Assets/RecordAsset.h"
#include "Display/Texture.h"

#include <algorithm>

struct MaterialFile {
    Asset<Shader> Shader;
    std::vector<std::string> Keywords;
    std::map<std::string, float> Floats;
    std::map<std::string, Vector4> Vectors;
    std::map<std::string, Color> Colors;
    std::map<std::string, Asset<Texture>> Textures;
    std::optional<Blend> Blending;  // in place of the shader's own
    int Order = 0;
    bool CastsShadow = true;
    bool Mipmaps = false;  // for its textures
};

std::shared_ptr<Material> Material::Load(Assets& assets, const std::string& path) {
    const auto file = assets.Load<MaterialFile>(path);
    // Checked before the material is made, because its constructor reads the shader.
    if (!file->Shader) throw AssetError(assets.PathOf(path) + ": a material needs a shader");
    auto material = std::make_shared<Material>(file->Shader.Share());
    material->Name = path;
    for (const auto& keyword : file->Keywords) material->Enable(keyword);
    for (const auto& [name, value] : file->Floats) material->SetFloat(std::string_view(name), value);
    for (const auto& [name, value] : file->Vectors) material->SetVector(std::string_view(name), value);
    for (const auto& [name, value] : file->Colors) material->SetColor(std::string_view(name), value);
    for (const auto& [name, value] : file->Textures) {
        // The flag is only ever switched on here: a file without it leaves the texture's own
        // setting alone.
        if (value && file->Mipmaps) value->Mipmaps = true;
        material->SetTexture(std::string_view(name), value.Share());
    }
    material->Order = file->Order;
    material->CastsShadow = file->CastsShadow;
    // Without a value in the file, the blending copied from the shader stays.
    material->State.Blending = file->Blending.value_or(material->State.Blending);
    return material;
}

void Material::Enable(std::string_view keyword, bool on) {
    // Gives either the keyword itself or the place where inserting it keeps the list sorted, which
    // the binary search in IsEnabled depends on.
    const auto place = std::ranges::lower_bound(_keywords, keyword);
    const bool isOn = place != _keywords.end() && *place == keyword;
    // Nothing changes, so the revision stays too.
    if (on == isOn) return;
    if (on)
        _keywords.emplace(place, keyword);
    else
        _keywords.erase(place);
    Changed();
}

bool Material::IsEnabled(std::string_view keyword) const { return std::ranges::binary_search(_keywords, keyword); }
