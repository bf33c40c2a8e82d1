#pragma once
#include "Display/Mesh.h"

#include <GLES3/gl3.h>

struct MeshCopy {
    long Revision = 0;
    GLuint Vertices = 0, Indices = 0, Layout = 0;

    // Binds it for the next draw, uploading what has changed. Returns the number of bytes uploaded.
    std::size_t Bind(const Mesh& mesh);
    void Free() const;

private:
    std::size_t Allocate(const Mesh& mesh) const;
    static std::size_t Upload(const Mesh& mesh, const Mesh::VertexRange& range);
};
