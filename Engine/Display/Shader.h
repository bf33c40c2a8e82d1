#pragma once
#include "Display/GraphicsResource.h"
#include "Display/PropertySet.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Assets;

enum class Blend { None, Alpha, Add, Multiply };
enum class Cull { None, Back, Front };

// Blending, depth and culling of a shader's triangles.
struct DrawState {
    Blend Blending = Blend::None;
    Cull Culling = Cull::Back;
    bool DepthTest = true, DepthWrite = true;
    bool operator==(const DrawState&) const = default;

    // Transparent items are drawn after the opaque ones, from far to near.
    bool IsSeeThrough() const { return Blending != Blend::None || !DepthWrite; }
};

// A program for the graphics card: one file with both stages, written into the frame that Display/OpenGL/ShaderFrame.h explains.
// Its pragmas say how it is drawn and which values its materials begin with.
class Shader : public GraphicsResource {
public:
    static std::shared_ptr<Shader> FromFile(const std::filesystem::path& file);
    static std::shared_ptr<Shader> Load(Assets& assets, const std::string& path);
    Shader(std::string name, std::string source);

    const std::string Name, Source;
    const DrawState& State() const { return _state; }
    const PropertySet& Defaults() const { return _defaults; }
    // It reads the time, so that its picture changes in every frame.
    bool IsAnimated() const { return _isAnimated; }
    // Whether the shader declares this keyword.
    bool Knows(std::string_view keyword) const;

private:
    void ReadPragma(std::string_view line);
    DrawState _state;
    bool _isAnimated = false;
    PropertySet _defaults;
    std::vector<std::string> _keywords;
};
