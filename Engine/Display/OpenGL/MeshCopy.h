#pragma once
#include "Display/Mesh.h"

#include <GLES3/gl3.h>

struct MeshCopy {
    long Revision = 0;
    GLuint Vertices = 0, Indices = 0, Layout = 0;

    // Makes it the mesh that is drawn next, as it is now. Returns how many bytes that took to send.
    std::size_t Bind(const Mesh& mesh);
    void Free() const;

private:
    std::size_t Allocate(const Mesh& mesh) const;
    static std::size_t Upload(const Mesh& mesh, const Mesh::VertexRange& range);
};
