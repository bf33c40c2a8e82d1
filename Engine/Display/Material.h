#pragma once
#include "Display/PropertySet.h"
#include "Display/Shader.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What a surface looks like: a shader, its values and its switched-on keywords. Copy one to change it for a single owner.
class Material : public PropertySet {
public:
    std::string Name;
    DrawState State;
    int Order = 0;  // among opaque items higher is drawn later: what is mostly hidden, such as the ground, then costs less
    bool CastsShadow = true;

    explicit Material(std::shared_ptr<const Shader> shader)
        : PropertySet(shader->Defaults()), Name(shader->Name), State(shader->State()), _shader(std::move(shader)) {}

    // A file such as {"shader": "Shaders/World.glsl", "colors": {"_BaseColor": "#f2c879"}}; see MaterialFile.
    static std::shared_ptr<Material> Load(Assets& assets, const std::string& path);

    const Shader& GetShader() const { return *_shader; }
    void Enable(std::string_view keyword, bool on = true);
    void Disable(std::string_view keyword) { Enable(keyword, false); }
    bool IsEnabled(std::string_view keyword) const;
    const std::vector<std::string>& Keywords() const { return _keywords; }  // in alphabetical order

private:
    std::shared_ptr<const Shader> _shader;
    std::vector<std::string> _keywords;
};
