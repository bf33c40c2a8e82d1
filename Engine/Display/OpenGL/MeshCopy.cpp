#include "Display/OpenGL/MeshCopy.h"

#include "Display/Mesh.h"

void MeshCopy::Bind(const Mesh& mesh) {
    if (!Layout) {
        glGenVertexArrays(1, &Layout);
        glGenBuffers(1, &Vertices);
        glGenBuffers(1, &Indices);
    }
    glBindVertexArray(Layout);
    if (Revision == mesh.Revision()) return;
    Revision = mesh.Revision();
    Upload(mesh);
}

void MeshCopy::Free() const {
    glDeleteVertexArrays(1, &Layout);
    glDeleteBuffers(1, &Vertices);
    glDeleteBuffers(1, &Indices);
}

// The lists lie one after the other in one buffer; the shader's inputs have the same numbers.
void MeshCopy::Upload(const Mesh& mesh) const {
    const auto count = mesh.Positions.size();
    const auto each = [&](auto&& use) {
        use(0, 3, GL_FLOAT, mesh.Positions);
        use(1, 3, GL_FLOAT, mesh.Normals);
        use(2, 4, GL_UNSIGNED_BYTE, mesh.Colors);
        for (std::size_t i = 0; i < mesh.Uvs.size(); ++i) use(int(3 + i), 4, GL_FLOAT, mesh.Uvs[i]);
    };
    std::size_t bytes = 0;
    each([&](int, int, GLenum, const auto& list) { bytes += list.size() >= count ? count * sizeof(list[0]) : 0; });
    glBindBuffer(GL_ARRAY_BUFFER, Vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), nullptr, GL_DYNAMIC_DRAW);
    std::size_t offset = 0;
    each([&](int slot, int parts, GLenum type, const auto& list) {
        if (count == 0 || list.size() < count) return glDisableVertexAttribArray(GLuint(slot));
        const auto size = count * sizeof(list[0]);
        glBufferSubData(GL_ARRAY_BUFFER, GLintptr(offset), GLsizeiptr(size), list.data());
        glVertexAttribPointer(GLuint(slot), parts, type, GL_TRUE, 0, reinterpret_cast<const void*>(offset));
        glEnableVertexAttribArray(GLuint(slot));
        offset += size;
    });
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.Indices.size() * sizeof(mesh.Indices[0])), mesh.Indices.data(),
                 GL_DYNAMIC_DRAW);
}
