#pragma once
#include "Maths/Vector.h"

#include <string>
#include <string_view>

class SceneObject;

struct PropConstants {
    static constexpr std::string_view PropNameLineIdPrefix = "prop_name_";
};

// Shows the name of one prop at a time.
class IPropLabelManager {
public:
    virtual ~IPropLabelManager() = default;
    virtual void Show(const std::string& lineId, SceneObject& anchor, const Vector3& anchorOffset) = 0;
};
