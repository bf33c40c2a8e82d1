/*
 * Keeps a mesh in OpenGL buffers and brings them up to date when it is bound. Bind compares the
 * revision last uploaded with the mesh's own: equal ones cost nothing, known changes go through
 * Upload range by range, and otherwise Allocate lays out the buffers again before everything is
 * sent. Both walk the mesh through EachList, so the offsets given to the shader's inputs and those
 * written to agree.
 */
#include "Display/OpenGL/MeshCopy.h"

#include <utility>

namespace {

constexpr GLuint VertexSlots = 7;

// A list of a mesh, and where it is in the buffer.
struct VertexList {
    GLuint Slot;  // of the shader's input
    GLint Components;
    GLenum Type;
    const void* Data;
    std::size_t Stride, Offset;
};

// Those that are filled lie one after the other in one buffer. Returns its size.
template <class Visit>
std::size_t EachList(const Mesh& mesh, Visit&& visit) {
    const auto count = mesh.Positions.size();
    std::size_t offset = 0;
    const auto use = [&](GLuint slot, GLint components, GLenum type, const auto& list) {
        // A list shorter than the positions is left out and takes no room. With 10 vertices,
        // positions and colors but no normals, the colors begin at byte 120, right after the
        // positions.
        if (count == 0 || list.size() < count) return;
        visit(VertexList{slot, components, type, list.data(), sizeof list[0], offset});
        offset += count * sizeof list[0];
    };
    use(0, 3, GL_FLOAT, mesh.Positions);
    use(1, 3, GL_FLOAT, mesh.Normals);
    use(2, 4, GL_UNSIGNED_BYTE, mesh.Colors);
    for (GLuint slot = 3; const auto& uvs : mesh.Uvs) use(slot++, 4, GL_FLOAT, uvs);
    return offset;
}

}  // namespace

std::size_t MeshCopy::Bind(const Mesh& mesh) {
    const bool isNew = !Layout;
    if (isNew) {
        glGenVertexArrays(1, &Layout);
        glGenBuffers(1, &Vertices);
        glGenBuffers(1, &Indices);
    }
    // The vertex array remembers the inputs and the index buffer, so binding it is enough to draw.
    // The GL_ARRAY_BUFFER binding isn't part of it and is made separately before uploading.
    glBindVertexArray(Layout);
    if (Revision == mesh.Revision()) return 0;

    glBindBuffer(GL_ARRAY_BUFFER, Vertices);
    const auto changes = mesh.TakeChangesSince(std::exchange(Revision, mesh.Revision()));
    // Without a list of changes the sizes may differ too, so the storage is made anew and its
    // contents sent whole.
    if (isNew || !changes) {
        const auto indexBytes = Allocate(mesh);
        return indexBytes + Upload(mesh, {0, mesh.Positions.size()});
    }
    std::size_t bytes = 0;
    for (const auto& range : *changes) bytes += Upload(mesh, range);
    return bytes;
}

void MeshCopy::Free() const {
    glDeleteVertexArrays(1, &Layout);
    glDeleteBuffers(1, &Vertices);
    glDeleteBuffers(1, &Indices);
}

// Sends the indices as well, and returns their size.
std::size_t MeshCopy::Allocate(const Mesh& mesh) const {
    // An input whose list has since been emptied would otherwise go on reading at its old offset.
    for (GLuint slot = 0; slot < VertexSlots; ++slot) glDisableVertexAttribArray(slot);
    const auto size = EachList(mesh, [](const VertexList& list) {
        // GL_TRUE turns color bytes of 0 to 255 into 0 to 1; floats are unaffected.
        glVertexAttribPointer(list.Slot, list.Components, list.Type, GL_TRUE, 0, reinterpret_cast<const void*>(list.Offset));
        glEnableVertexAttribArray(list.Slot);
    });
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size), nullptr, GL_DYNAMIC_DRAW);

    const auto indexBytes = mesh.Indices.size() * sizeof mesh.Indices[0];
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indexBytes), mesh.Indices.data(), GL_DYNAMIC_DRAW);
    return indexBytes;
}

std::size_t MeshCopy::Upload(const Mesh& mesh, const Mesh::VertexRange& range) {
    std::size_t bytes = 0;
    EachList(mesh, [&](const VertexList& list) {
        // For First 4 and Count 2, positions of 12 bytes skip 48 and send 24.
        const auto skipped = range.First * list.Stride, size = range.Count * list.Stride;
        glBufferSubData(GL_ARRAY_BUFFER, GLintptr(list.Offset + skipped), GLsizeiptr(size),
                        static_cast<const char*>(list.Data) + skipped);
        bytes += size;
    });
    return bytes;
}
