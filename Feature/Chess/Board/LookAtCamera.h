// Faces the way the main camera looks.
#pragma once
#include "Display/Camera.h"

class LookAtCamera final : public Component, public ILateUpdate {
public:
    void LateUpdate() override;

protected:
    void OnEnabled() override { _camera = Camera::Main(GetEngine()); }

private:
    Ref<Camera> _camera;
};
