/*
 * Holds a linked program together with the switches it was built from and the places of its
 * uniforms, so that drawing needs no lookups by name.
 */
#pragma once
#include "Display/Shader.h"

#include <string>
#include <vector>

#include <GLES3/gl3.h>

// One variant of a shader, compiled.
struct ShaderProgram {
    struct Uniform {
        PropertyName Name;
        GLint Location;
        GLenum Type;
        // Length of the array, or 1 for a single value.
        GLint Count;
        // Stays 0 for what isn't a texture.
        int Unit;  // of textures

        bool IsTexture() const { return Type == GL_SAMPLER_2D || Type == GL_SAMPLER_2D_SHADOW; }
        void Set(const PropertySet::Value* value) const;
    };

    // The switches that select a variant.
    struct Variant {
        std::vector<std::string> Keywords;
        bool IsClipped = false, IsInstanced = false, HasSoftShadows = false;
    };

    // Needs a current context, and throws if the shader doesn't compile or link.
    ShaderProgram(const Shader& shader, Variant variant);

    Variant Use;
    GLuint Name = 0;
    // -1 where this variant has no such uniform.
    GLint WorldToClip, ToWorld, Time, CameraPosition, CameraRight, CameraUp, CameraForward, ClipFromWorld, ClipArea, ClipRadius;
    std::vector<Uniform> Uniforms;

private:
    GLuint Compile(GLenum stage, const Shader& shader) const;
    void FindUniforms();
};
