#pragma once
#include <GLES3/gl3.h>

class Mesh;

struct MeshCopy {
    long Revision = 0;
    GLuint Vertices = 0, Indices = 0, Layout = 0;

    // Makes it the mesh that is drawn next, as it is now.
    void Bind(const Mesh& mesh);
    void Free() const;

private:
    void Upload(const Mesh& mesh) const;
};
