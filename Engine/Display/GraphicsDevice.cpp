/*
 * Draws batches with OpenGL ES 3 and keeps copies of meshes, textures and shaders on the graphics
 * card. A copy is found by its resource's identity, made at first use and refreshed when the
 * revisions differ. Begin opens a pass by choosing target and view; each Draw then finds a
 * program, sets its values and uploads what has changed. Drawing goes into multisampled buffers,
 * which Finish turns into a plain texture once another draw, Read or CopyToWindow needs it. State
 * remembers which program, draw state and target are in use, so that draws can skip what is
 * already set.
 */
#include "Display/GraphicsDevice.h"

#include "Display/Material.h"
#include "Display/ShaderFrame.h"
#include "Display/Surface.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <unordered_map>

#include <GLES3/gl3.h>
#include <glm/gtc/type_ptr.hpp>

namespace {

using Stamp = GraphicsResource::Stamp;
// The lists of a mesh take slots 0 to 6, so the four columns of an instance's matrix take 7 to 10.
constexpr int InstanceSlot = 7;

// Copies of one kind of resource, each with whatever OpenGL names belong to it.
template <class Copy>
class Copies {
public:
    // The reference stays good while other entries are added, since an unordered_map doesn't move
    // its elements; State::Drawn relies on that. It ends when FreeUnused erases the entry.
    Copy& Of(const GraphicsResource& resource) {
        auto& entry = _entries[resource.Identity().get()];
        // A new entry holds an empty weak_ptr, which counts as expired, so it is set up here too.
        // Freeing it first has no effect, as OpenGL ignores names of 0.
        if (entry.Original.expired()) {
            entry.Held.Free();
            entry = {resource.Identity(), {}};
        }
        return entry.Held;
    }
    // Deletes OpenGL names, so the context must be current. A copy stays as long as its resource
    // lives, however long ago it was drawn.
    void FreeUnused() {
        std::erase_if(_entries, [](auto& entry) {
            if (!entry.second.Original.expired()) return false;
            entry.second.Held.Free();
            return true;
        });
    }
    void FreeAll() {
        for (auto& entry : _entries) entry.second.Held.Free();
    }

private:
    struct Entry {
        std::weak_ptr<Stamp> Original;  // also keeps its address from being used again
        Copy Held;
    };
    std::unordered_map<const Stamp*, Entry> _entries;
};

// Layout is a vertex array object. It remembers where each list lies and which index buffer
// belongs to it, so an unchanged mesh needs nothing but this bound.
struct MeshCopy {
    long Revision = 0;
    GLuint Vertices = 0, Indices = 0, Layout = 0;

    void Free() const {
        glDeleteVertexArrays(1, &Layout);
        glDeleteBuffers(1, &Vertices);
        glDeleteBuffers(1, &Indices);
    }
};

struct TextureCopy {
    long Revision = 0;
    GLuint Name = 0;
    TextureFilter Filter{};
    TextureWrap Wrap{};
    bool Mipmaps = false;
    // Of those that are drawn into: several samples a pixel for smooth edges, then the finished picture.
    GLuint Samples = 0, Depth = 0, DrawnFrame = 0, FinishedFrame = 0;
    // True from the start, as there are no samples to turn into a picture before the first Begin.
    bool IsFinished = true;

    void Free() const {
        glDeleteTextures(1, &Name);
        glDeleteRenderbuffers(1, &Samples);
        glDeleteRenderbuffers(1, &Depth);
        glDeleteFramebuffers(1, &DrawnFrame);
        glDeleteFramebuffers(1, &FinishedFrame);
    }
};

struct Uniform {
    PropertyName Name;
    GLint Location;
    GLenum Type;
    GLint Count;
    int Unit;  // of textures
};

// One variant of a shader, told apart by the first three fields. A location of -1 means that the
// shader doesn't use that uniform; OpenGL ignores values sent there.
struct Program {
    std::vector<std::string> Keywords;
    bool IsClipped, IsInstanced;
    GLuint Name = 0;
    GLint WorldToClip = -1, ToWorld = -1, CameraPosition = -1, ClipFromWorld = -1, ClipArea = -1, ClipRadius = -1;
    std::vector<Uniform> Uniforms{};
};

struct ShaderCopy {
    // Held by pointer, so that State::Used and the references returned by Find stay good when the
    // list grows.
    std::vector<std::unique_ptr<Program>> Programs;
    void Free() const {
        for (const auto& program : Programs) glDeleteProgram(program->Name);
    }
};

GLuint Compile(GLenum stage, const Shader& shader, const Program& program) {
    // The version has to be the first line, and the defines must come before the text that tests
    // them. A clipped vertex shader with one keyword gets the version, VERTEX, CLIPPED and then
    // the keyword.
    std::string beginning = "#version 300 es\n";
    if (stage == GL_VERTEX_SHADER) beginning += "#define VERTEX\n";
    if (program.IsClipped) beginning += "#define CLIPPED\n";
    if (program.IsInstanced) beginning += "#define INSTANCED\n";
    for (const auto& keyword : program.Keywords) beginning += "#define " + keyword + "\n";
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

void FindUniforms(Program& program) {
    GLint count = 0;
    glGetProgramiv(program.Name, GL_ACTIVE_UNIFORMS, &count);
    int textures = 0;
    for (GLint i = 0; i < count; ++i) {
        char name[128];
        GLint size;
        GLenum type;
        glGetActiveUniform(program.Name, GLuint(i), sizeof name, nullptr, &size, &type, name);
        if (name[0] != '_') continue;  // one of the frame's own
        // The location is asked for under the full name, such as _Points[0]. The cut below leaves
        // _Points, the name under which Draw looks for a value.
        const GLint location = glGetUniformLocation(program.Name, name);
        if (char* bracket = std::strchr(name, '[')) *bracket = 0;
        // Samplers are numbered from 0 and each unit is stored in the program once, so Draw only
        // has to bind a texture to that unit.
        const int unit = type == GL_SAMPLER_2D ? textures++ : 0;
        program.Uniforms.push_back({name, location, type, size, unit});
        if (type == GL_SAMPLER_2D) glUniform1i(location, unit);
    }
}

void Link(const Shader& shader, Program& program) {
    program.Name = glCreateProgram();
    for (const GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        const GLuint compiled = Compile(stage, shader, program);
        glAttachShader(program.Name, compiled);
        // An attached shader is only marked for deletion here; it goes together with the program.
        glDeleteShader(compiled);
    }
    glLinkProgram(program.Name);
    GLint isLinked = 0;
    glGetProgramiv(program.Name, GL_LINK_STATUS, &isLinked);
    if (!isLinked) {
        char reason[2048] = {};
        glGetProgramInfoLog(program.Name, sizeof reason, nullptr, reason);
        throw std::runtime_error("Shader " + shader.Name + ": " + reason);
    }
    // FindUniforms sets the units of the samplers, and glUniform1i works on the program in use.
    glUseProgram(program.Name);
    const auto find = [&](const char* name) { return glGetUniformLocation(program.Name, name); };
    program.WorldToClip = find("WorldToClip");
    program.ToWorld = find("ToWorld");
    program.CameraPosition = find("CameraPosition");
    program.ClipFromWorld = find("ClipFromWorld");
    program.ClipArea = find("ClipArea");
    program.ClipRadius = find("ClipRadius");
    FindUniforms(program);
}

// The lists lie one after the other in one buffer.
void Upload(const Mesh& mesh, MeshCopy& copy) {
    if (!copy.Layout) {
        glGenVertexArrays(1, &copy.Layout);
        glGenBuffers(1, &copy.Vertices);
        glGenBuffers(1, &copy.Indices);
    }
    glBindVertexArray(copy.Layout);
    // The layout is bound before this return, since drawing needs it even when the mesh hasn't
    // changed.
    if (copy.Revision == mesh.Revision()) return;
    copy.Revision = mesh.Revision();

    const auto count = mesh.Positions.size();
    std::size_t bytes = 0;
    // Walks through the lists twice, first to add up the bytes and then to fill the buffer. For
    // 100 vertices with positions, colours and one list of texture coordinates, these start at
    // bytes 0, 1200 and 1600 of 3200.
    const auto each = [&](auto&& use) {
        use(0, 3, GL_FLOAT, mesh.Positions);
        use(1, 3, GL_FLOAT, mesh.Normals);
        use(2, 4, GL_UNSIGNED_BYTE, mesh.Colours);
        for (int i = 0; i < 4; ++i) use(3 + i, 4, GL_FLOAT, mesh.Uvs[std::size_t(i)]);
    };
    each([&](int, int, GLenum, const auto& list) { bytes += list.size() >= count ? count * sizeof(list[0]) : 0; });
    glBindBuffer(GL_ARRAY_BUFFER, copy.Vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), nullptr, GL_DYNAMIC_DRAW);
    std::size_t offset = 0;
    each([&](int slot, int parts, GLenum type, const auto& list) {
        // A list that is missing or too short is switched off, and the shader gets the slot's
        // constant value instead; for colours that is the white set in the constructor.
        if (count == 0 || list.size() < count) return glDisableVertexAttribArray(GLuint(slot));
        const auto size = count * sizeof(list[0]);
        glBufferSubData(GL_ARRAY_BUFFER, GLintptr(offset), GLsizeiptr(size), list.data());
        glVertexAttribPointer(GLuint(slot), parts, type, GL_TRUE, 0, reinterpret_cast<const void*>(offset));
        glEnableVertexAttribArray(GLuint(slot));
        offset += size;
    });
    // This binding is stored in the bound layout, so Draw doesn't have to repeat it.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, copy.Indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.Indices.size() * sizeof(mesh.Indices[0])), mesh.Indices.data(),
                 GL_DYNAMIC_DRAW);
}

void UploadPixels(const Texture& texture, TextureCopy& copy) {
    // Revision 0 means that nothing has been uploaded yet, so memory is reserved and all rows are
    // sent. Later only the changed rows are.
    const bool isNew = copy.Revision == 0;
    const auto rows = isNew ? Texture::Rows{0, texture.Height()} : texture.RowsChangedSince(copy.Revision);
    copy.Revision = texture.Revision();
    if (isNew) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // A target gets memory but no pixels. It also skips the swizzle below, since drawing
        // writes red first.
        if (texture.IsDrawnInto()) return;
        // Our pixels have blue first, and their rows run downwards.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
    }
    if (texture.IsDrawnInto() || rows.Count == 0) return;
    const auto width = std::size_t(texture.Width());
    std::vector<std::uint32_t> upwards(width * std::size_t(rows.Count));
    // OpenGL counts rows from the bottom. For rows 10 to 14 of a picture 100 high, lowest is 85,
    // and row 10 comes last in the upload, which puts it at 89.
    for (int row = 0; row < rows.Count; ++row) {
        const auto* from = texture.GetPicture().Pixels.data() + width * std::size_t(rows.First + row);
        std::copy_n(from, width, upwards.data() + width * std::size_t(rows.Count - 1 - row));
    }
    const int lowest = texture.Height() - rows.First - rows.Count;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, lowest, texture.Width(), rows.Count, GL_RGBA, GL_UNSIGNED_BYTE, upwards.data());
    // The smaller levels are made from the full picture and would otherwise still show the old
    // pixels.
    if (texture.Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
}

// Binds to whichever unit is active, so Draw chooses the unit first.
void BindTexture(const Texture& texture, TextureCopy& copy) {
    const bool isNew = !copy.Name;
    if (isNew) glGenTextures(1, &copy.Name);
    glBindTexture(GL_TEXTURE_2D, copy.Name);
    if (copy.Revision != texture.Revision()) UploadPixels(texture, copy);
    // A new texture always goes on, because OpenGL's default filter expects mipmaps; a texture
    // without them would read as black.
    if (!isNew && copy.Filter == texture.Filter && copy.Wrap == texture.Wrap && copy.Mipmaps == texture.Mipmaps) return;
    copy.Filter = texture.Filter;
    copy.Wrap = texture.Wrap;
    copy.Mipmaps = texture.Mipmaps;
    const GLint filter = texture.Filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    const GLint wrap = texture.Wrap == TextureWrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
    if (texture.Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    // With mipmaps, shrinking is always smooth, and TextureFilter::Point then only matters for
    // enlarging.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture.Mipmaps ? GL_LINEAR_MIPMAP_LINEAR : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

// Without a value it sends zeros, so nothing remains from an item drawn earlier with the same
// program. A single number fills all four parts and so suits a vector as well.
void SetUniform(const Uniform& uniform, const PropertySet::Value* value) {
    Vector4 single(0);
    const Vector4* numbers = &single;
    GLsizei count = 1;
    if (value) {
        if (const auto* number = std::get_if<float>(value)) single = Vector4(*number);
        if (const auto* vector = std::get_if<Vector4>(value)) single = *vector;
        if (const auto* list = std::get_if<std::vector<Vector4>>(value); list && !list->empty()) {
            numbers = list->data();
            // Limited by both sides: for an array of 8, a list of 10 sends 8 and a list of 3 sends
            // 3. Only the case of four-part vectors uses the count.
            count = std::min(uniform.Count, GLsizei(list->size()));
        }
    }
    switch (uniform.Type) {
        case GL_FLOAT:
            return glUniform1f(uniform.Location, numbers->x);
        case GL_INT:
        case GL_BOOL:
            return glUniform1i(uniform.Location, int(numbers->x));
        case GL_FLOAT_VEC2:
            return glUniform2f(uniform.Location, numbers->x, numbers->y);
        case GL_FLOAT_VEC3:
            return glUniform3f(uniform.Location, numbers->x, numbers->y, numbers->z);
        case GL_FLOAT_VEC4:
            return glUniform4fv(uniform.Location, count, glm::value_ptr(*numbers));
        default:
            return;
    }
}

void Apply(const DrawState& state) {
    const auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    set(GL_BLEND, state.Blending != Blend::None);
    // These factors expect colours already multiplied by alpha. Half transparent white comes as
    // 0.5, and over 0.2 it gives 0.5 + 0.2 * 0.5 = 0.6.
    if (state.Blending == Blend::Alpha) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (state.Blending == Blend::Add) glBlendFunc(GL_ONE, GL_ONE);
    // Alpha weakens the effect. A colour of 0.5 at half alpha comes as 0.25, and over 0.8 it gives
    // 0.25 * 0.8 + 0.8 * 0.5 = 0.6, halfway between 0.8 and the full product 0.4.
    if (state.Blending == Blend::Multiply) glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    set(GL_CULL_FACE, state.Culling != Cull::None);
    glCullFace(state.Culling == Cull::Front ? GL_FRONT : GL_BACK);
    set(GL_DEPTH_TEST, state.DepthTest || state.DepthWrite);
    // OpenGL writes depth only while the test is enabled, so writing without testing needs a test
    // that always passes.
    glDepthFunc(state.DepthTest ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(state.DepthWrite);
}

}  // namespace

struct GraphicsDevice::State {
    Surface& Target;
    Copies<MeshCopy> Meshes{};
    Copies<TextureCopy> Textures{};
    Copies<ShaderCopy> Shaders{};
    Texture White{Picture(1, 1, 0xffffffff)};
    GLuint Instances = 0;
    GLint MostSamples = 0;

    // Of the current pass.
    const View* Seen = nullptr;
    TextureCopy* Drawn = nullptr;
    glm::ivec2 Size{0};
    const Program* Used = nullptr;
    std::optional<DrawState> Applied{};

    // Turns the samples into the picture, once somebody wants to see it.
    void Finish(const Texture& texture, TextureCopy& copy) {
        if (copy.IsFinished) return;
        copy.IsFinished = true;
        const int width = texture.Width(), height = texture.Height();
        glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.DrawnFrame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.FinishedFrame);
        // Copying out of a multisampled frame merges the samples of each pixel. OpenGL ES allows
        // that only between equal rectangles, so no scaling can happen here.
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        // Draw calls this in the middle of a pass, whose later items must still land in the pass's
        // own frame.
        if (Drawn) glBindFramebuffer(GL_DRAW_FRAMEBUFFER, Drawn->DrawnFrame);
    }

    // Compiles a variant when it is first needed, which makes that draw slower. Keywords are
    // compared in order, so the same ones in another order count as another variant.
    Program& Find(const Material& material, bool isClipped, bool isInstanced) {
        auto& programs = Shaders.Of(material.GetShader()).Programs;
        for (const auto& program : programs) {
            if (program->IsClipped == isClipped && program->IsInstanced == isInstanced &&
                program->Keywords == material.Keywords())
                return *program;
        }
        auto program = std::make_unique<Program>(Program{material.Keywords(), isClipped, isInstanced});
        Link(material.GetShader(), *program);
        // Link has just put this program in use, so Draw needn't do it again.
        Used = program.get();
        return *programs.emplace_back(std::move(program));
    }

    void PrepareToDrawInto(const Texture& texture, TextureCopy& copy) {
        // Done once for each copy, so the buffers keep the size that the texture has at this
        // moment.
        if (copy.DrawnFrame) return;
        BindTexture(texture, copy);
        glGenFramebuffers(1, &copy.FinishedFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, copy.FinishedFrame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy.Name, 0);

        glGenFramebuffers(1, &copy.DrawnFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, copy.DrawnFrame);
        glGenRenderbuffers(1, &copy.Samples);
        glBindRenderbuffer(GL_RENDERBUFFER, copy.Samples);
        // Colour and depth need the same number of samples, or the frame is incomplete and the
        // check below throws.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, MostSamples, GL_RGBA8, texture.Width(), texture.Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, copy.Samples);
        glGenRenderbuffers(1, &copy.Depth);
        glBindRenderbuffer(GL_RENDERBUFFER, copy.Depth);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, MostSamples, GL_DEPTH_COMPONENT24, texture.Width(), texture.Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, copy.Depth);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
            throw std::runtime_error("The graphics card can't draw into a texture of this size");
    }
};

GraphicsDevice::GraphicsDevice(Surface& surface) : _state(new State{surface}) {
    // The OpenGL calls that follow need a current context.
    surface.MakeCurrent();
    glGetIntegerv(GL_MAX_SAMPLES, &_state->MostSamples);
    // Four samples at most, even if the card offers more, since each one takes memory for colour
    // and depth.
    _state->MostSamples = std::min(_state->MostSamples, 4);
    glGenBuffers(1, &_state->Instances);
    // Makes triangles that run clockwise the front ones, which decides what the culling in Apply
    // removes.
    glFrontFace(GL_CW);
    glVertexAttrib4f(2, 1, 1, 1, 1);  // vertices without a colour are white
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
}

GraphicsDevice::~GraphicsDevice() {
    // The names belong to this surface's context, and another one may be current by now.
    _state->Target.MakeCurrent();
    _state->Meshes.FreeAll();
    _state->Textures.FreeAll();
    _state->Shaders.FreeAll();
    glDeleteBuffers(1, &_state->Instances);
}

void GraphicsDevice::Begin(const Texture& target, const View& view, const std::optional<Colour>& clear) {
    _state->Target.MakeCurrent();
    // Only the address is kept, so the view must outlive the Draw calls of this pass.
    _state->Seen = &view;
    // Forgotten, so that the first Draw sets program and state anew. The depth mask below changes
    // without Applied knowing of it.
    _state->Used = nullptr;
    _state->Applied.reset();
    _state->Size = {target.Width(), target.Height()};
    _state->Drawn = &_state->Textures.Of(target);
    _state->PrepareToDrawInto(target, *_state->Drawn);
    _state->Drawn->IsFinished = false;
    glBindFramebuffer(GL_FRAMEBUFFER, _state->Drawn->DrawnFrame);
    glViewport(0, 0, target.Width(), target.Height());
    // glClear obeys the depth mask, which the last item drawn may have turned off.
    glDepthMask(GL_TRUE);
    // Multiplied by alpha to match the blending: red at half alpha clears to 0.5, 0, 0, 0.5.
    // Without a colour the old picture stays and only the depth starts anew.
    if (clear) glClearColor(clear->R * clear->A, clear->G * clear->A, clear->B * clear->A, clear->A);
    glClear(GL_DEPTH_BUFFER_BIT | (clear ? GL_COLOR_BUFFER_BIT : 0));
}

// Needs a Begin before it, which sets the view and the target.
void GraphicsDevice::Draw(const Batch& batch, const PropertySet& globals) {
    const auto& item = *batch.Item;
    const bool isInstanced = !item.Instances.empty();
    const auto& program = _state->Find(*item.Material, item.Clip, isInstanced);
    if (_state->Used != &program) glUseProgram(program.Name);
    _state->Used = &program;
    if (_state->Applied != item.Material->State) Apply(item.Material->State);
    _state->Applied = item.Material->State;

    const Matrix4 placed(1);
    glUniformMatrix4fv(program.WorldToClip, 1, GL_FALSE, glm::value_ptr(_state->Seen->WorldToClip()));
    // Vertices of a placed batch are already in the world and get the identity; instances bring
    // their own matrices.
    if (!isInstanced) glUniformMatrix4fv(program.ToWorld, 1, GL_FALSE, glm::value_ptr(batch.IsPlaced ? placed : item.Place));
    glUniform3fv(program.CameraPosition, 1, glm::value_ptr(_state->Seen->Position()));
    if (item.Clip) {
        const auto& area = item.Clip->Area;
        glUniformMatrix4fv(program.ClipFromWorld, 1, GL_FALSE, glm::value_ptr(item.Clip->FromWorld));
        glUniform4f(program.ClipArea, area.Centre().x, area.Centre().y, area.Width / 2, area.Height / 2);
        // The radius is limited to half the shorter side, so that opposite corners don't overlap:
        // an area of 100 by 40 with a radius of 30 gets 20.
        glUniform1f(program.ClipRadius, std::min({item.Clip->Radius, area.Width / 2, area.Height / 2}));
    }

    for (const auto& uniform : program.Uniforms) {
        const PropertySet::Value* value = nullptr;
        // The most specific set comes first and wins; the globals count only if no other set has
        // the name.
        for (const PropertySet* set :
             {item.SlotOverrides, item.Overrides, static_cast<const PropertySet*>(item.Material), &globals}) {
            if (!value && set) value = set->Find(uniform.Name);
        }
        if (uniform.Type != GL_SAMPLER_2D) {
            SetUniform(uniform, value);
            continue;
        }
        const auto* held = value ? std::get_if<std::shared_ptr<const Texture>>(value) : nullptr;
        const Texture* texture = held ? held->get() : nullptr;
        if (item.Texture && uniform.Name == PropertyName("_MainTexture")) texture = item.Texture;
        // White changes nothing when multiplied, so with the flat shader an item without a texture
        // shows its plain tint.
        if (!texture) texture = &_state->White;
        auto& copy = _state->Textures.Of(*texture);
        // Another target must be finished before it can be shown. The one being drawn into isn't,
        // so a shader that reads it gets the picture as last finished.
        if (&copy != _state->Drawn) _state->Finish(*texture, copy);
        glActiveTexture(GLenum(GL_TEXTURE0 + uniform.Unit));
        BindTexture(*texture, copy);
    }

    // Also binds the mesh's layout, which the instance columns below are written into.
    Upload(*batch.Mesh, _state->Meshes.Of(*batch.Mesh));
    // With an index buffer bound, OpenGL takes an offset in bytes: index 6 starts at byte 24.
    const auto* first = reinterpret_cast<const void*>(std::size_t(batch.Part.FirstIndex) * sizeof(std::uint32_t));
    const auto count = GLsizei(batch.Part.IndexCount);
    if (!isInstanced) return glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, first);

    glBindBuffer(GL_ARRAY_BUFFER, _state->Instances);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(item.Instances.size_bytes()), item.Instances.data(), GL_STREAM_DRAW);
    // A matrix fills four slots, one for each column. The divisor of 1 moves to the next matrix
    // after each instance, not after each vertex.
    for (GLuint column = 0; column < 4; ++column) {
        const auto* offset = reinterpret_cast<const void*>(column * sizeof(Vector4));
        glEnableVertexAttribArray(InstanceSlot + column);
        glVertexAttribPointer(InstanceSlot + column, 4, GL_FLOAT, GL_FALSE, sizeof(Matrix4), offset);
        glVertexAttribDivisor(InstanceSlot + column, 1);
    }
    glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, first, GLsizei(item.Instances.size()));
    // The layout belongs to the mesh, and its next draw may have no instances.
    for (GLuint column = 0; column < 4; ++column) glDisableVertexAttribArray(InstanceSlot + column);
}

Picture GraphicsDevice::Read(const Texture& target) {
    _state->Target.MakeCurrent();
    auto& copy = _state->Textures.Of(target);
    // A target that hasn't been drawn into yet has no frame to read from, so one is made here.
    _state->PrepareToDrawInto(target, copy);
    _state->Finish(target, copy);
    Picture upwards(target.Width(), target.Height()), picture(target.Width(), target.Height());
    // glReadPixels can't read a multisampled frame, so it reads the finished one.
    glBindFramebuffer(GL_FRAMEBUFFER, copy.FinishedFrame);
    glReadPixels(0, 0, target.Width(), target.Height(), GL_RGBA, GL_UNSIGNED_BYTE, upwards.Pixels.data());
    for (int y = 0; y < picture.Height; ++y) {
        for (int x = 0; x < picture.Width; ++x) {
            const auto pixel = upwards.At(x, picture.Height - 1 - y);
            // Swaps red and blue, the reverse of the swizzle in UploadPixels: opaque red is read
            // as 0xff0000ff and becomes 0xffff0000.
            picture.At(x, y) = (pixel & 0xff00ff00) | (pixel & 0xff) << 16 | (pixel >> 16 & 0xff);
        }
    }
    return picture;
}

// Expects a current context and a target that Begin or Read has prepared, since only then does it
// have a finished frame. The picture is stretched if the window has another size.
void GraphicsDevice::CopyToWindow(const Texture& target, glm::ivec2 window) {
    auto& copy = _state->Textures.Of(target);
    _state->Finish(target, copy);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.FinishedFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, target.Width(), target.Height(), 0, 0, window.x, window.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void GraphicsDevice::FreeUnused() {
    _state->Target.MakeCurrent();
    // Its entry may be among those erased below. Finish checks for null, and the next Begin sets
    // it again.
    _state->Drawn = nullptr;
    glBindVertexArray(0);
    _state->Meshes.FreeUnused();
    _state->Textures.FreeUnused();
    _state->Shaders.FreeUnused();
}
