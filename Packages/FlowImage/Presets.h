// What editing tools use to store the corners of bevels and outlines, and to drag their points.
#pragma once
#include "Maths/Vector.h"

#include <memory>
#include <string>

class Texture;

struct INamedPreset {
    virtual ~INamedPreset() = default;

    std::string Name;
    std::shared_ptr<Texture> Preview;
};

template <class Preset>
struct IPresetSource {
    virtual ~IPresetSource() = default;
    virtual void Save(Preset& storage) const = 0;
    virtual void Load(const Preset& stored) = 0;
};

// Each corner as a list of points, which count from the rectangle's corner.
struct IEditableCornerOffsets {
    virtual ~IEditableCornerOffsets() = default;
    virtual Vector2 GetCornerOffset(int cornerIndex, int index) const = 0;
    virtual void SetCornerOffset(int cornerIndex, int index, Vector2 newOffset) = 0;
    virtual int GetNumCornerOffsets(int cornerIndex) const = 0;
    virtual void SetNumCornerOffsets(int cornerIndex, int newCount) = 0;
};
