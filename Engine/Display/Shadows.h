#pragma once
#include "Display/DrawItem.h"
#include "Display/Fingerprint.h"
#include "Display/View.h"

#include <memory>

class Painter;
class Texture;

// The world as the sun sees it: how far its light gets before something stops it.
class Shadows {
public:
    Shadows();

    // Takes over what throws shadows, and draws it if any of it has changed.
    void Cast(const DrawList& world, const Vector3& sunDirection, const View& camera, Painter& painter);

private:
    View SunView(const Vector3& direction, const View& camera) const;
    void TellShaders(const View& view, Painter& painter) const;

    std::shared_ptr<Texture> _map;
    DrawList _casters;
    Fingerprint _drawn;
};
