#pragma once
#include "Display/Mesh.h"

// Lets the triangles of a part that lie near each other follow each other, so that a stretch of them can be out of view.
void SortTriangles(Mesh& mesh, int part);
// Sorts the vertices by their first use, and drops those that no triangle has.
void SortVertices(Mesh& mesh);
