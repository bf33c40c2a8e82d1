#include "Display/OpenGL/GraphicsDevice.h"

#include "Display/Material.h"
#include "Display/OpenGL/MeshCopy.h"
#include "Display/OpenGL/ResourceCopies.h"
#include "Display/OpenGL/ShaderProgram.h"
#include "Display/OpenGL/TextureCopy.h"
#include "Display/Surface.h"

#include <algorithm>
#include <string_view>

#include <glm/gtc/type_ptr.hpp>

namespace {

constexpr int MostSamples = 4;
constexpr GLuint InstanceSlot = 7;

struct ShaderCopy {
    std::vector<std::unique_ptr<ShaderProgram>> Programs;
    void Free() const {
        for (const auto& program : Programs) glDeleteProgram(program->Name);
    }
};

void Apply(const DrawState& state) {
    const auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    set(GL_BLEND, state.Blending != Blend::None);
    if (state.Blending == Blend::Alpha) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (state.Blending == Blend::Add) glBlendFunc(GL_ONE, GL_ONE);
    if (state.Blending == Blend::Multiply) glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    set(GL_CULL_FACE, state.Culling != Cull::None);
    glCullFace(state.Culling == Cull::Front ? GL_FRONT : GL_BACK);
    set(GL_DEPTH_TEST, state.DepthTest || state.DepthWrite);
    glDepthFunc(state.DepthTest ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(state.DepthWrite);
}

}  // namespace

struct GraphicsDevice::State {
    Surface& Target;
    ResourceCopies<MeshCopy> Meshes{};
    ResourceCopies<TextureCopy> Textures{};
    ResourceCopies<ShaderCopy> Shaders{};
    GLuint Instances = 0;
    GLint Samples = 0;

    // What stands in for textures that nobody gave.
    Texture White{Picture(1, 1, 0xffffffff)};
    std::shared_ptr<Texture> NoShadow = Texture::ForShadows(1);

    // Of the current pass.
    const View* Seen = nullptr;
    TextureCopy* Drawn = nullptr;
    const ShaderProgram* Used = nullptr;
    std::optional<DrawState> Applied{};

    void Use(const Material& material, bool isClipped, bool isInstanced) {
        auto& programs = Shaders.Of(material.GetShader()).Programs;
        const auto found = std::ranges::find_if(programs, [&](const auto& program) {
            return program->Use.IsClipped == isClipped && program->Use.IsInstanced == isInstanced &&
                   program->Use.Keywords == material.Keywords();
        });
        if (found == programs.end()) {
            const ShaderProgram::Variant variant{material.Keywords(), isClipped, isInstanced};
            Used = programs.emplace_back(std::make_unique<ShaderProgram>(material.GetShader(), variant)).get();
        } else if (Used == found->get()) {
            return;
        } else {
            Used = found->get();
        }
        glUseProgram(Used->Name);
        glUniformMatrix4fv(Used->WorldToClip, 1, GL_FALSE, glm::value_ptr(Seen->WorldToClip()));
        glUniform3fv(Used->CameraPosition, 1, glm::value_ptr(Seen->Position()));
        glUniform3fv(Used->CameraRight, 1, glm::value_ptr(Seen->Right()));
        glUniform3fv(Used->CameraUp, 1, glm::value_ptr(Seen->Up()));
        glUniform3fv(Used->CameraForward, 1, glm::value_ptr(Seen->Direction()));
    }

    void SetClip(const Clip& clip) const {
        const auto middle = clip.Area.Centre(), half = clip.Area.Size() / 2.0f;
        glUniformMatrix4fv(Used->ClipFromWorld, 1, GL_FALSE, glm::value_ptr(clip.FromWorld));
        glUniform4f(Used->ClipArea, middle.x, middle.y, half.x, half.y);
        glUniform1f(Used->ClipRadius, std::min({clip.Radius, half.x, half.y}));
    }

    void SetProperties(const DrawItem& item, const PropertySet& globals) {
        const PropertySet* sets[] = {item.SlotOverrides, item.Overrides, item.Material, &globals};
        for (const auto& uniform : Used->Uniforms) {
            const PropertySet::Value* value = nullptr;
            for (const auto* set : sets)
                if (!value && set) value = set->Find(uniform.Name);
            if (!uniform.IsTexture()) {
                uniform.Set(value);
                continue;
            }
            const auto* held = value ? std::get_if<std::shared_ptr<const Texture>>(value) : nullptr;
            const Texture* texture = held ? held->get() : nullptr;
            if (item.Texture && uniform.Name == PropertyName("_MainTexture")) texture = item.Texture;
            SetTexture(uniform, texture);
        }
    }

    // A texture can't be seen while it is drawn.
    void SetTexture(const ShaderProgram::Uniform& uniform, const Texture* texture) {
        if (!texture || &Textures.Of(*texture) == Drawn) texture = uniform.Type == GL_SAMPLER_2D ? &White : NoShadow.get();
        auto& copy = Textures.Of(*texture);
        if (copy.Finish(*texture)) glBindFramebuffer(GL_FRAMEBUFFER, Drawn->Frame());
        glActiveTexture(GLenum(GL_TEXTURE0 + uniform.Unit));
        copy.Bind(*texture);
    }

    void DrawInstances(std::span<const Matrix4> places, GLsizei count, const void* first) const {
        glBindBuffer(GL_ARRAY_BUFFER, Instances);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(places.size_bytes()), places.data(), GL_STREAM_DRAW);
        for (GLuint column = 0; column < 4; ++column) {
            const auto* offset = reinterpret_cast<const void*>(column * sizeof(Vector4));
            glEnableVertexAttribArray(InstanceSlot + column);
            glVertexAttribPointer(InstanceSlot + column, 4, GL_FLOAT, GL_FALSE, sizeof(Matrix4), offset);
            glVertexAttribDivisor(InstanceSlot + column, 1);
        }
        glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, first, GLsizei(places.size()));
        for (GLuint column = 0; column < 4; ++column) glDisableVertexAttribArray(InstanceSlot + column);
    }
};

GraphicsDevice::GraphicsDevice(Surface& surface) : _state(new State{surface}) {
    surface.MakeCurrent();
    glGetIntegerv(GL_MAX_SAMPLES, &_state->Samples);
    _state->Samples = std::min(_state->Samples, MostSamples);
    // Without a graphics card a window would stutter; pictures can take their time.
    const std::string_view card = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    if (surface.IsVisible() && card.contains("llvmpipe")) _state->Samples = 0;
    glGenBuffers(1, &_state->Instances);
    glFrontFace(GL_CW);
    glVertexAttrib4f(2, 1, 1, 1, 1);  // vertices without a color are white
    Begin(*_state->NoShadow, View::Screen({1, 1}), {});
}

GraphicsDevice::~GraphicsDevice() {
    _state->Target.MakeCurrent();
    _state->Meshes.FreeAll();
    _state->Textures.FreeAll();
    _state->Shaders.FreeAll();
    glDeleteBuffers(1, &_state->Instances);
}

void GraphicsDevice::Begin(const Texture& target, const View& view, const std::optional<Color>& clear) {
    _state->Target.MakeCurrent();
    _state->Seen = &view;
    _state->Used = nullptr;
    _state->Applied.reset();
    _state->Drawn = &_state->Textures.Of(target);
    _state->Drawn->BeginDrawing(target, _state->Samples);
    glViewport(0, 0, target.Width(), target.Height());
    glDepthMask(GL_TRUE);
    if (clear) glClearColor(clear->R * clear->A, clear->G * clear->A, clear->B * clear->A, clear->A);
    glClear(GL_DEPTH_BUFFER_BIT | (clear ? GL_COLOR_BUFFER_BIT : 0));
}

void GraphicsDevice::Draw(const Batch& batch, const PropertySet& globals) {
    const auto& item = *batch.Item;
    _state->Use(*item.Material, item.Clip, !item.Instances.empty());
    if (_state->Applied != item.Material->State) Apply(item.Material->State);
    _state->Applied = item.Material->State;

    const auto place = batch.IsPlaced ? Matrix4(1) : item.Place;
    if (item.Instances.empty()) glUniformMatrix4fv(_state->Used->ToWorld, 1, GL_FALSE, glm::value_ptr(place));
    if (item.Clip) _state->SetClip(*item.Clip);
    _state->SetProperties(item, globals);

    _state->Meshes.Of(*batch.Mesh).Bind(*batch.Mesh);
    const auto* first = reinterpret_cast<const void*>(std::size_t(batch.Part.FirstIndex) * sizeof(std::uint32_t));
    const auto count = GLsizei(batch.Part.IndexCount);
    if (item.Instances.empty())
        glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, first);
    else
        _state->DrawInstances(item.Instances, count, first);
}

Picture GraphicsDevice::Read(const Texture& target) {
    _state->Target.MakeCurrent();
    auto& copy = _state->Textures.Of(target);
    copy.Finish(target);
    Picture upwards(target.Width(), target.Height()), picture(target.Width(), target.Height());
    glBindFramebuffer(GL_FRAMEBUFFER, copy.FinishedFrame());
    glReadPixels(0, 0, target.Width(), target.Height(), GL_RGBA, GL_UNSIGNED_BYTE, upwards.Pixels.data());
    for (int y = 0; y < picture.Height; ++y) {
        for (int x = 0; x < picture.Width; ++x) {
            const auto pixel = upwards.At(x, picture.Height - 1 - y);
            picture.At(x, y) = (pixel & 0xff00ff00) | (pixel & 0xff) << 16 | (pixel >> 16 & 0xff);
        }
    }
    return picture;
}

void GraphicsDevice::CopyToWindow(const Texture& target, glm::ivec2 window) {
    auto& copy = _state->Textures.Of(target);
    copy.Finish(target);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.FinishedFrame());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, target.Width(), target.Height(), 0, 0, window.x, window.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void GraphicsDevice::FreeUnused() {
    _state->Target.MakeCurrent();
    _state->Drawn = nullptr;
    glBindVertexArray(0);
    _state->Meshes.FreeUnused();
    _state->Textures.FreeUnused();
    _state->Shaders.FreeUnused();
}
