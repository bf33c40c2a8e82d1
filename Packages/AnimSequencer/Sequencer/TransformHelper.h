#pragma once
#include "Canvas/RectTransform.h"
#include "Scene/SceneObject.h"

// The two ways in which an object is placed. Both are null once it is destroyed.
class TransformHelper {
public:
    TransformHelper() = default;
    explicit TransformHelper(Ref<SceneObject> object) : _object(std::move(object)) {}

    ::Transform* Transform() const { return _object ? &_object->GetTransform() : nullptr; }
    ::RectTransform* RectTransform() const { return _object ? _object->Find<::RectTransform>() : nullptr; }  // on a canvas

private:
    Ref<SceneObject> _object;
};
