/*
 * Draws batches with OpenGL into textures and keeps the OpenGL copies of meshes, instances,
 * textures and shaders, which are made when first needed. A frame runs from BeginFrame through
 * passes, each a Begin followed by its Draws, to EndFrame, which frees copies whose resources have
 * ended. The state remembers the program, item and draw state last set, so that Draw can skip what
 * hasn't changed; Begin resets this. When the surface has another context, the old names are
 * forgotten instead of deleted, and the copies arise anew.
 */
#include "Display/OpenGL/GraphicsDevice.h"

#include "Display/InstanceBuffer.h"
#include "Display/Material.h"
#include "Display/OpenGL/MeshCopy.h"
#include "Display/OpenGL/ResourceCopies.h"
#include "Display/OpenGL/ShaderProgram.h"
#include "Display/OpenGL/TextureCopy.h"
#include "Display/Surface.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>
#include <utility>

#include <glm/gtc/type_ptr.hpp>

namespace {

// Counted over the shadow passes since the last Drain.
constexpr std::int64_t MostQueuedCasterTriangles = 50'000;
// A matrix takes four attributes, so this one and the next three are in use, 7 to 10.
constexpr GLuint InstanceSlot = 7;

// Holds one program for each variant of a shader that has been asked for. They are held by pointer
// because Used points at one while the list may grow.
struct ShaderCopy {
    std::vector<std::unique_ptr<ShaderProgram>> Programs;
    void Free() const {
        for (const auto& program : Programs) glDeleteProgram(program->Name);
    }
};

struct InstanceCopy {
    GLuint Name = 0;
    long Revision = 0;
    void Free() const { glDeleteBuffers(1, &Name); }
};

void Apply(const DrawState& state) {
    const auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    set(GL_BLEND, state.Blending != Blend::None);
    // Colors come already multiplied by their alpha, so the source is added whole.
    if (state.Blending == Blend::Alpha) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (state.Blending == Blend::Add) glBlendFunc(GL_ONE, GL_ONE);
    if (state.Blending == Blend::Multiply) glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    set(GL_CULL_FACE, state.Culling != Cull::None);
    glCullFace(state.Culling == Cull::Front ? GL_FRONT : GL_BACK);
    set(GL_DEPTH_TEST, state.DepthTest || state.DepthWrite);
    // OpenGL writes no depth while the test is off. For writing alone the test is therefore on,
    // but lets everything pass.
    glDepthFunc(state.DepthTest ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(state.DepthWrite);
}

std::string TextOf(GLenum name) {
    // Null when OpenGL can't answer.
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    return text ? text : "";
}

}  // namespace

// Everything that belongs to one context, together with what the current frame and pass have set
// in it.
struct GraphicsDevice::State {
    Surface& Target;
    Work& Done;
    ResourceCopies<MeshCopy> Meshes{};
    ResourceCopies<InstanceCopy> Instances{};
    ResourceCopies<TextureCopy> Textures{};
    ResourceCopies<ShaderCopy> Shaders{};
    // Holds the places of items that have no instance buffer of their own; each such draw
    // overwrites it.
    GLuint PassingInstances = 0;
    GLint MostSamples = 0;
    bool IsSoftware = false;
    int Context = 0;          // the number of the one that all this belongs to, or 0
    long EndedResources = 0;  // when copies were last freed

    // What stands in for textures that nobody gave.
    Texture White{Picture(1, 1, 0xffffffff)};
    std::shared_ptr<Texture> NoShadow = Texture::ForShadows(1, 1);

    // Of the current frame.
    float Time = 0;
    bool HasSoftShadows = false;
    // Grows in shadow passes only. It isn't reset by a new frame, just by Drain.
    std::int64_t QueuedTriangles = 0;

    // Of the current pass.
    const View* Seen = nullptr;
    TextureCopy* Drawn = nullptr;
    bool IsShadowPass = false;
    const ShaderProgram* Used = nullptr;
    const DrawItem* Valued = nullptr;  // whose values the program holds
    // Empty means unknown, so that the next Draw applies its state in any case.
    std::optional<DrawState> Applied{};

    const ShaderProgram& ProgramOf(const DrawItem& item) {
        const Material& material = *item.Material;
        const bool isClipped = item.Clip, isInstanced = !item.Instances.empty();
        // Soft shadows count only for shaders that know them, or the others would be built twice
        // for the same result.
        const bool isSoft = HasSoftShadows && material.GetShader().Knows("SOFT_SHADOWS");
        auto& programs = Shaders.Of(material.GetShader()).Programs;
        const auto found = std::ranges::find_if(programs, [&](const auto& program) {
            const auto& use = program->Use;
            return use.IsClipped == isClipped && use.IsInstanced == isInstanced && use.HasSoftShadows == isSoft &&
                   use.Keywords == material.Keywords();
        });
        if (found != programs.end()) return **found;
        const ShaderProgram::Variant variant{material.Keywords(), isClipped, isInstanced, isSoft};
        // Built on first use, which Preload can bring forward. It looks at the soft shadow setting
        // of the latest BeginFrame, so a changed setting needs other programs.
        return *programs.emplace_back(std::make_unique<ShaderProgram>(material.GetShader(), variant));
    }

    void Use(const ShaderProgram& program) {
        // The camera and the time stay the same within a pass. Begin clears Used, so each pass
        // sets them again.
        if (Used == &program) return;
        Used = &program;
        // Uniforms belong to their program, so the values of the last item say nothing about this
        // one.
        Valued = nullptr;
        glUseProgram(Used->Name);
        glUniformMatrix4fv(Used->WorldToClip, 1, GL_FALSE, glm::value_ptr(Seen->WorldToClip()));
        glUniform3fv(Used->CameraPosition, 1, glm::value_ptr(Seen->Position()));
        glUniform3fv(Used->CameraRight, 1, glm::value_ptr(Seen->Right()));
        glUniform3fv(Used->CameraUp, 1, glm::value_ptr(Seen->Up()));
        glUniform3fv(Used->CameraForward, 1, glm::value_ptr(Seen->Direction()));
        glUniform1f(Used->Time, Time);
    }

    void SetClip(const Clip& clip) const {
        const auto middle = clip.Area.Centre(), half = clip.Area.Size() / 2.0f;
        glUniformMatrix4fv(Used->ClipFromWorld, 1, GL_FALSE, glm::value_ptr(clip.FromWorld));
        glUniform4f(Used->ClipArea, middle.x, middle.y, half.x, half.y);
        // A corner can't be rounder than half the shorter side: an area of 100 by 20 with a radius
        // of 30 gets 10.
        glUniform1f(Used->ClipRadius, std::min({clip.Radius, half.x, half.y}));
    }

    void SetProperties(const DrawItem& item, const PropertySet& globals) {
        const auto sources = [](const DrawItem& of) { return std::tie(of.Material, of.Overrides, of.SlotOverrides, of.Texture); };
        // Items with the same sources have the same values, so those must not change in the middle
        // of a pass. The item before is looked at here and has to be alive still.
        if (const auto* before = std::exchange(Valued, &item); before && sources(*before) == sources(item)) return;

        // The first set that has the name wins, from the most particular to the most general.
        const PropertySet* sets[] = {item.SlotOverrides, item.Overrides, item.Material, &globals};
        for (const auto& uniform : Used->Uniforms) {
            const PropertySet::Value* value = nullptr;
            for (const auto* set : sets)
                if (!value && set) value = set->Find(uniform.Name);
            if (!uniform.IsTexture()) {
                uniform.Set(value);
                continue;
            }
            // A value that isn't a texture counts as none.
            const auto* held = value ? std::get_if<std::shared_ptr<const Texture>>(value) : nullptr;
            const Texture* texture = held ? held->get() : nullptr;
            // The item's own texture goes before anything the sets say.
            if (item.Texture && uniform.Name == PropertyName("_MainTexture")) texture = item.Texture;
            SetTexture(uniform, texture);
        }
    }

    // A texture can't be seen while it is drawn.
    void SetTexture(const ShaderProgram::Uniform& uniform, const Texture* texture) {
        if (!texture || &Textures.Of(*texture) == Drawn) texture = uniform.Type == GL_SAMPLER_2D ? &White : NoShadow.get();
        auto& copy = Textures.Of(*texture);
        // Finishing can change the bound framebuffer, so the pass's own is bound again; otherwise
        // the draw would go elsewhere. This needs a pass to be open.
        if (copy.Finish(*texture)) glBindFramebuffer(GL_FRAMEBUFFER, Drawn->Frame());
        // OpenGL binds a texture to whichever unit is active, so this comes before Bind.
        glActiveTexture(GLenum(GL_TEXTURE0 + uniform.Unit));
        Count(copy.Bind(*texture));
    }

    // A software renderer keeps every triangle in memory, many times its size, until it gets round to drawing it.
    void Drain() {
        // Waits until all that was queued is drawn, which lets its memory go.
        if (IsSoftware) glFinish();
        QueuedTriangles = 0;
    }

    // All OpenGL names have become meaningless.
    void Forget() {
        Meshes.Forget();
        Instances.Forget();
        Textures.Forget();
        Shaders.Forget();
        PassingInstances = 0;
        Drawn = nullptr;
        Used = nullptr;
        Valued = nullptr;
        // With no context noted, HasCopies is false and the next Enter sets everything up again.
        Context = 0;
    }

    void Count(std::size_t uploadedBytes) { Done.UploadedBytes += std::int64_t(uploadedBytes); }

    void Upload(std::span<const Matrix4> places) {
        // Goes into the buffer that is bound now. It replaces the whole storage, so draws issued
        // earlier still see their old places.
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(places.size_bytes()), places.data(), GL_DYNAMIC_DRAW);
        Count(places.size_bytes());
    }

    // Returns where the item's instances begin in the buffer, in bytes.
    std::size_t BindInstances(const DrawItem& item) {
        if (!item.InstancesIn) {
            glBindBuffer(GL_ARRAY_BUFFER, PassingInstances);
            Upload(item.Instances);
            return 0;
        }
        const InstanceBuffer& buffer = *item.InstancesIn;
        auto& copy = Instances.Of(buffer);
        if (!copy.Name) glGenBuffers(1, &copy.Name);
        glBindBuffer(GL_ARRAY_BUFFER, copy.Name);
        // Notes the new revision while comparing the old one, so unchanged places are uploaded
        // just once.
        if (std::exchange(copy.Revision, buffer.Revision()) != buffer.Revision()) Upload(buffer.Places);
        // The item's instances have to be a stretch of this very buffer. If they begin at its
        // fourth place, the result is 3 * 64 = 192.
        return std::size_t(item.Instances.data() - buffer.Places.data()) * sizeof(Matrix4);
    }

    void DrawInstances(const DrawItem& item, GLsizei count, const void* first) {
        // Has to come first, as the attribute pointers below take the buffer that is bound at that
        // moment.
        const auto start = BindInstances(item);
        // A matrix attribute is given column by column.
        for (GLuint column = 0; column < 4; ++column) {
            const auto* offset = reinterpret_cast<const void*>(start + column * sizeof(Vector4));
            glEnableVertexAttribArray(InstanceSlot + column);
            glVertexAttribPointer(InstanceSlot + column, 4, GL_FLOAT, GL_FALSE, sizeof(Matrix4), offset);
            // Moves on once for each instance instead of each vertex.
            glVertexAttribDivisor(InstanceSlot + column, 1);
        }
        glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, first, GLsizei(item.Instances.size()));
        // These switches are kept in the vertex array, and would still be on when the same mesh is
        // drawn without instances.
        for (GLuint column = 0; column < 4; ++column) glDisableVertexAttribArray(InstanceSlot + column);
    }

    void Stretch(const Texture& from, GLuint frame, glm::ivec2 size) {
        auto& copy = Textures.Of(from);
        // The scissor would cut the copy as well.
        glDisable(GL_SCISSOR_TEST);
        // Comes before the two bindings, since it may bind framebuffers itself.
        copy.Finish(from);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, copy.FinishedFrame());
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
        glBlitFramebuffer(0, 0, from.Width(), from.Height(), 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    }
};

GraphicsDevice::GraphicsDevice(Surface& surface) : _state(new State{surface, Done}) { Enter(); }

GraphicsDevice::~GraphicsDevice() { FreeAll(); }

// Makes the surface's context current, and a new one ready.
bool GraphicsDevice::Enter() {
    // 0 stands for no context. Then nothing may be drawn, and a later call tries again.
    const int context = _state->Target.ContextNumber();
    if (context != 0) _state->Target.MakeCurrent();
    if (context == _state->Context) return context != 0;
    _state->Forget();
    // Set after Forget, which would clear it.
    _state->Context = context;
    if (context == 0) return false;

    glGetIntegerv(GL_MAX_SAMPLES, &_state->MostSamples);
    // llvmpipe is Mesa's renderer for the processor.
    _state->IsSoftware = TextOf(GL_RENDERER).contains("llvmpipe");
    glGenBuffers(1, &_state->PassingInstances);
    // OpenGL uses this constant wherever the attribute has no array.
    glVertexAttrib4f(2, 1, 1, 1, 1);  // vertices without a color are white
    // Clears the tiny shadow texture to the farthest depth, so that nothing lies in its shadow.
    Begin({*_state->NoShadow, View::Screen({1, 1})});
    return true;
}

// False as soon as the surface has moved on to another context, where deleting by the old names
// could hit something else.
bool GraphicsDevice::HasCopies() const { return _state->Context != 0 && _state->Context == _state->Target.ContextNumber(); }

bool GraphicsDevice::IsSoftware() const { return _state->IsSoftware; }

GraphicsFacts GraphicsDevice::Describe() const {
    if (_state->Target.ContextNumber() == 0) return {};
    _state->Target.MakeCurrent();
    const auto number = [](GLenum name) {
        GLint value = 0;
        glGetIntegerv(name, &value);
        return value;
    };
    // Version 4.5 becomes 45.
    return {TextOf(GL_RENDERER), TextOf(GL_VENDOR), number(GL_MAJOR_VERSION) * 10 + number(GL_MINOR_VERSION),
            number(GL_MAX_TEXTURE_SIZE), number(GL_MAX_CUBE_MAP_TEXTURE_SIZE)};
}

bool GraphicsDevice::BeginFrame(float time, bool hasSoftShadows) {
    // The counts add up over the frame, from zero.
    Done = {};
    _state->Time = time;
    _state->HasSoftShadows = hasSoftShadows;
    return Enter();
}

// Makes whatever Draw would otherwise make at the first sight of the item. The context has to be
// current.
void GraphicsDevice::Preload(const DrawItem& item) {
    _state->ProgramOf(item);
    _state->Count(_state->Meshes.Of(*item.Mesh).Bind(*item.Mesh));
    // Places without a buffer are uploaded at each draw anyway.
    if (item.InstancesIn) _state->BindInstances(item);
    item.Material->EachTexture([&](const Texture& texture) { _state->Count(_state->Textures.Of(texture).Bind(texture)); });
}

void GraphicsDevice::Begin(const Pass& pass) {
    // Only a pointer is kept, so the view has to live until the last Draw of the pass.
    _state->Seen = &pass.Seen;
    _state->Used = nullptr;
    _state->Applied.reset();
    _state->IsShadowPass = pass.Target.IsDepth();
    _state->Drawn = &_state->Textures.Of(pass.Target);
    // A texture may ask for more samples than the context offers.
    _state->Drawn->BeginDrawing(pass.Target, std::min(pass.Target.Samples(), _state->MostSamples));
    glViewport(0, 0, pass.Target.Width(), pass.Target.Height());

    const auto& region = pass.Region;
    region ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
    if (region) glScissor(GLint(region->X), GLint(region->Y), GLsizei(region->Width), GLsizei(region->Height));
    const auto& clear = pass.Clear;
    // Multiplied by alpha, like everything that is blended: white at one half becomes 0.5 in all
    // four channels.
    if (clear) glClearColor(clear->R * clear->A, clear->G * clear->A, clear->B * clear->A, clear->A);
    // Clearing obeys the masks, and the last Draw may have turned depth writing off. It also obeys
    // the scissor, so only the region is cleared.
    glDepthMask(GL_TRUE);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);  // the host may have used the context
    glClear(GL_DEPTH_BUFFER_BIT | (clear ? GL_COLOR_BUFFER_BIT : 0));
}

void GraphicsDevice::Draw(const Batch& batch, const PropertySet& globals) {
    const auto& item = *batch.Item;
    // First, because uniforms are set in the program that is in use.
    _state->Use(_state->ProgramOf(item));
    if (_state->Applied != item.Material->State) Apply(item.Material->State);
    _state->Applied = item.Material->State;

    // The vertices of a placed batch already are in the world. Of several instances the first
    // speaks for all, so one item can't mix mirrored and plain ones.
    const Matrix4 place = batch.IsPlaced ? Matrix4(1) : item.Instances.empty() ? item.Place : item.Instances.front();
    glFrontFace(glm::determinant(glm::mat3(place)) < 0 ? GL_CCW : GL_CW);  // a mirror turns triangles inside out
    // With instances the place comes from the attributes.
    if (item.Instances.empty()) glUniformMatrix4fv(_state->Used->ToWorld, 1, GL_FALSE, glm::value_ptr(place));
    if (item.Clip) _state->SetClip(*item.Clip);
    _state->SetProperties(item, globals);

    _state->Count(_state->Meshes.Of(*batch.Mesh).Bind(*batch.Mesh));
    // Not an address but an offset in bytes into the bound index buffer: index 300 lies at 1200.
    const auto* first = reinterpret_cast<const void*>(std::size_t(batch.Part.FirstIndex) * sizeof(std::uint32_t));
    const auto count = GLsizei(batch.Part.IndexCount);
    if (item.Instances.empty())
        glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, first);
    else
        _state->DrawInstances(item, count, first);

    // 300 indices with 50 instances are 5,000 triangles.
    const auto triangles = count / 3 * std::max<std::int64_t>(1, std::ssize(item.Instances));
    if (_state->IsShadowPass) {
        ++Done.ShadowBatches;
        _state->QueuedTriangles += triangles;
        // Waits in between instead of letting a whole shadow pass pile up: with 5,000 triangles a
        // draw, after the eleventh.
        if (_state->QueuedTriangles > MostQueuedCasterTriangles) _state->Drain();
    } else {
        ++Done.Batches;
        Done.Triangles += triangles;
    }
}

Picture GraphicsDevice::Read(const Texture& target) {
    if (!Enter()) throw std::runtime_error("There is no OpenGL context to draw with");
    auto& copy = _state->Textures.Of(target);
    glDisable(GL_SCISSOR_TEST);
    copy.Finish(target);
    Picture upwards(target.Width(), target.Height()), picture(target.Width(), target.Height());
    glBindFramebuffer(GL_FRAMEBUFFER, copy.FinishedFrame());
    glReadPixels(0, 0, target.Width(), target.Height(), GL_RGBA, GL_UNSIGNED_BYTE, upwards.Pixels.data());
    for (int y = 0; y < picture.Height; ++y) {
        for (int x = 0; x < picture.Width; ++x) {
            // OpenGL gives the lowest row first, a picture has the highest first.
            const auto pixel = upwards.At(x, picture.Height - 1 - y);
            // Swaps the first and third bytes and keeps the others: 0xff112233 becomes 0xff332211.
            picture.At(x, y) = (pixel & 0xff00ff00) | (pixel & 0xff) << 16 | (pixel >> 16 & 0xff);
        }
    }
    return picture;
}

void GraphicsDevice::Copy(const Texture& from, const Texture& into) {
    auto& copy = _state->Textures.Of(into);
    // Without multisampling, so that the result can be stretched straight into the frame.
    copy.BeginDrawing(into, 0);
    _state->Stretch(from, copy.Frame(), {into.Width(), into.Height()});
}

// Framebuffer 0 is the window's own.
void GraphicsDevice::CopyToWindow(const Texture& from, glm::ivec2 window) { _state->Stretch(from, 0, window); }

void GraphicsDevice::EndFrame() {
    if (!_state->Target.IsVisible()) _state->Drain();  // a window does when it is presented
    _state->Drawn = nullptr;
    // Otherwise buffers bound later could still change the last mesh's vertex array.
    glBindVertexArray(0);
    FreeUnused();
}

void GraphicsDevice::FreeUnused() {
    const long ended = GraphicsResource::Stamp::Ended;
    // The number is noted only while there are copies, and without a change since the last time
    // there is nothing to look for.
    if (!HasCopies() || std::exchange(_state->EndedResources, ended) == ended) return;
    _state->Target.MakeCurrent();
    _state->Meshes.FreeUnused();
    _state->Instances.FreeUnused();
    _state->Textures.FreeUnused();
    _state->Shaders.FreeUnused();
}

void GraphicsDevice::FreeAll() {
    if (HasCopies()) {
        _state->Target.MakeCurrent();
        glUseProgram(0);  // or the last one would stay
        _state->Meshes.FreeAll();
        _state->Instances.FreeAll();
        _state->Textures.FreeAll();
        _state->Shaders.FreeAll();
        glDeleteBuffers(1, &_state->PassingInstances);
    }
    // Leaves the device as if new, so it can be entered again, and a second call deletes nothing.
    _state->Forget();
}
