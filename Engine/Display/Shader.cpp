#include "Display/Shader.h"

#include "Assets/Assets.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

// Puts in what `#include "Other.glsl"` names, from the same folder.
std::string ReadWithIncludes(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file.string() + ": no such shader");
    std::string source;
    for (std::string line; std::getline(stream, line);) {
        // The sign must stand at the very start of a line. It is 10 characters long, so with
        // Fog.glsl the closing quote is at 18 and the name is the 8 characters between.
        constexpr std::string_view sign = "#include \"";
        if (line.starts_with(sign))
            source += ReadWithIncludes(file.parent_path() / line.substr(sign.size(), line.rfind('"') - sign.size()));
        else
            source += line + "\n";
    }
    return source;
}

}  // namespace

std::shared_ptr<Shader> Shader::FromFile(const std::filesystem::path& file) {
    return std::make_shared<Shader>(file.stem().string(), ReadWithIncludes(file));
}

std::shared_ptr<Shader> Shader::Load(Assets& assets, const std::string& path) { return FromFile(assets.PathOf(path)); }

// The lines are read from the member, because the parameter of nearly the same name has been moved
// from.
Shader::Shader(std::string name, std::string source) : Name(std::move(name)), Source(std::move(source)) {
    std::istringstream lines(Source);
    for (std::string line; std::getline(lines, line);) {
        constexpr std::string_view sign = "#pragma ";
        const auto start = line.find_first_not_of(" \t");
        // An empty or blank line has no start, and comparing from there would throw, so that is
        // ruled out first.
        if (start != std::string::npos && line.compare(start, sign.size(), sign) == 0)
            ReadPragma(std::string_view(line).substr(start + sign.size()));
    }
}

bool Shader::Knows(std::string_view keyword) const { return std::ranges::find(_keywords, keyword) != _keywords.end(); }

void Shader::ReadPragma(std::string_view line) {
    std::istringstream words{std::string(line)};
    std::string what, value;
    words >> what >> value;
    const auto choose = [&]<class T>(T& setting, const std::map<std::string, T>& choices) {
        const auto choice = choices.find(value);
        if (choice == choices.end())
            throw std::runtime_error("Shader " + Name + ": unknown value in #pragma " + std::string(line));
        setting = choice->second;
    };
    if (what == "blend") {
        choose(_state.Blending,
               {{"none", Blend::None}, {"alpha", Blend::Alpha}, {"add", Blend::Add}, {"multiply", Blend::Multiply}});
    } else if (what == "cull") {
        choose(_state.Culling, {{"none", Cull::None}, {"back", Cull::Back}, {"front", Cull::Front}});
    } else if (what == "depth") {
        choose(_state.DepthTest, {{"none", false}, {"test", true}, {"write", true}});
        // With "test" the depth is tested but not written, which makes the shader count as
        // see-through even without blending.
        _state.DepthWrite = value == "write";
    } else if (what == "animated") {
        _isAnimated = true;
    } else if (what == "keyword") {
        _keywords.push_back(value);
    } else if (what == "default") {
        Vector4 numbers(0);
        int count = 0;
        while (count < 4 && words >> numbers[count]) ++count;
        // Exactly one number makes a float. Otherwise it is a vector filled up with zeros, so 1
        // 0.5 0 becomes (1, 0.5, 0, 0).
        if (count == 1)
            _defaults.SetFloat(std::string_view(value), numbers.x);
        else
            _defaults.SetVector(std::string_view(value), numbers);
    }
}
