/*
 * Builds one variant of a shader and later hands material values to it. The constructor compiles
 * the same source twice, once per stage, with the variant's switches as defined names, links the
 * two, and looks up where the uniforms are. Those of the frame go into named fields, those of the
 * shader itself into a list whose entries convert a property to the type that was declared. A
 * failure to compile or link throws with the driver's message.
 */
#include "Display/OpenGL/ShaderProgram.h"

#include "Display/OpenGL/ShaderFrame.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include <glm/gtc/type_ptr.hpp>

ShaderProgram::ShaderProgram(const Shader& shader, Variant variant) : Use(std::move(variant)) {
    // Compile reads Use, which the initializer list has filled by now.
    const GLuint stages[] = {Compile(GL_VERTEX_SHADER, shader), Compile(GL_FRAGMENT_SHADER, shader)};
    Name = glCreateProgram();
    for (const GLuint stage : stages) {
        glAttachShader(Name, stage);
        // Only marks the stage: it lives on as long as it is attached, and goes with the program.
        glDeleteShader(stage);
    }
    glLinkProgram(Name);
    GLint isLinked = 0;
    glGetProgramiv(Name, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        char reason[2048] = {};
        glGetProgramInfoLog(Name, sizeof reason, nullptr, reason);
        glDeleteProgram(Name);
        throw std::runtime_error("Shader " + shader.Name + ": " + reason);
    }
    // A uniform that the variant doesn't use gives -1, which OpenGL ignores when it is set. With
    // INSTANCED, ToWorld is a vertex input and so has no location here.
    const auto find = [this](const char* name) { return glGetUniformLocation(Name, name); };
    WorldToClip = find("WorldToClip");
    ToWorld = find("ToWorld");
    CameraPosition = find("CameraPosition");
    CameraRight = find("CameraRight");
    CameraUp = find("CameraUp");
    CameraForward = find("CameraForward");
    Time = find("Time");
    ClipFromWorld = find("ClipFromWorld");
    ClipArea = find("ClipArea");
    ClipRadius = find("ClipRadius");
    FindUniforms();
}

GLuint ShaderProgram::Compile(GLenum stage, const Shader& shader) const {
    // GLSL wants the version before anything else, so the defined names follow it and the common
    // beginning comes after them.
    std::string beginning = "#version 300 es\n";
    if (stage == GL_VERTEX_SHADER) beginning += "#define VERTEX\n";
    if (Use.IsClipped) beginning += "#define CLIPPED\n";
    if (Use.IsInstanced) beginning += "#define INSTANCED\n";
    if (Use.HasSoftShadows) beginning += "#define SOFT_SHADOWS\n";
    for (const auto& keyword : Use.Keywords) beginning += "#define " + keyword + "\n";
    const char* texts[] = {beginning.c_str(), ShaderBeginning, shader.Source.c_str(), ShaderEnd};

    const GLuint compiled = glCreateShader(stage);
    glShaderSource(compiled, 4, texts, nullptr);
    glCompileShader(compiled);
    GLint isCompiled = 0;
    glGetShaderiv(compiled, GL_COMPILE_STATUS, &isCompiled);
    if (isCompiled) return compiled;
    char reason[2048] = {};
    glGetShaderInfoLog(compiled, sizeof reason, nullptr, reason);
    glDeleteShader(compiled);
    throw std::runtime_error("Shader " + shader.Name + ": " + reason);
}

void ShaderProgram::FindUniforms() {
    // glUniform1i below writes to the program in use.
    glUseProgram(Name);
    GLint count = 0;
    glGetProgramiv(Name, GL_ACTIVE_UNIFORMS, &count);
    int textures = 0;
    for (GLint i = 0; i < count; ++i) {
        char name[128];
        GLint size;
        GLenum type;
        glGetActiveUniform(Name, GLuint(i), sizeof name, nullptr, &size, &type, name);
        if (name[0] != '_') continue;  // one of the frame's own
        const GLint location = glGetUniformLocation(Name, name);
        // Arrays are reported as _Points[0], but properties are looked up as _Points.
        if (char* bracket = std::strchr(name, '[')) *bracket = 0;
        auto& uniform = Uniforms.emplace_back(Uniform{name, location, type, size, 0});
        if (!uniform.IsTexture()) continue;
        // Textures get units 0, 1, 2 in the order found. The program remembers them, so this is
        // done once.
        uniform.Unit = textures++;
        glUniform1i(location, uniform.Unit);
    }
}

// Lists are of vectors, or the columns of a matrix.
void ShaderProgram::Uniform::Set(const PropertySet::Value* value) const {
    // Stays 0 when there is no value or an empty list.
    Vector4 single(0);
    const Vector4* numbers = &single;
    GLsizei count = 1;
    if (value) {
        // One number fills all four components, so 0.5 given to a vec4 becomes (0.5, 0.5, 0.5,
        // 0.5).
        if (const auto* number = std::get_if<float>(value)) single = Vector4(*number);
        if (const auto* vector = std::get_if<Vector4>(value)) single = *vector;
        if (const auto* list = std::get_if<std::vector<Vector4>>(value); list && !list->empty()) {
            numbers = list->data();
            count = GLsizei(list->size());
        }
    }
    switch (Type) {
        case GL_FLOAT:
            return glUniform1f(Location, numbers->x);
        case GL_INT:
        case GL_BOOL:
            return glUniform1i(Location, int(numbers->x));
        case GL_FLOAT_VEC2:
            return glUniform2f(Location, numbers->x, numbers->y);
        case GL_FLOAT_VEC3:
            return glUniform3f(Location, numbers->x, numbers->y, numbers->z);
        case GL_FLOAT_VEC4:
            // A list of 5 for an array of 3 sends 3. A list of 2 leaves the third element as it
            // was.
            return glUniform4fv(Location, std::min(count, Count), glm::value_ptr(*numbers));
        case GL_FLOAT_MAT4:
            // Needs four columns; with fewer the matrix becomes 0 rather than reading past the end
            // of the list.
            return glUniformMatrix4fv(Location, 1, GL_FALSE, count >= 4 ? glm::value_ptr(*numbers) : glm::value_ptr(Matrix4(0)));
        default:
            return;
    }
}
