#include "Display/Display.h"

#include "Display/Lighting.h"
#include "Display/Material.h"
#include "Display/Shadows.h"
#include "Loop/Loop.h"

#include <algorithm>

Display::Display(std::unique_ptr<Surface> surface)
    : _surface(std::move(surface)), _painter(*_surface), _shadows(std::make_unique<Shadows>()) {}

Display::Display(std::unique_ptr<Surface> surface, Loop& loop) : Display(std::move(surface)) {
    loop.On(Phase::Draw, *this, [this] { Step(); });
}

Display::~Display() = default;

void Display::Remove(IVisible& visible) {
    std::erase(_world, &visible);
    std::erase(_screen, &visible);
}

void Display::Add(ICamera& camera) {
    _cameras.insert(std::ranges::upper_bound(_cameras, camera.Order(), {}, &ICamera::Order), &camera);
}

void Display::Remove(ICamera& camera) { std::erase(_cameras, &camera); }

ICamera* Display::MainCamera() const {
    const auto found =
        std::find_if(_cameras.rbegin(), _cameras.rend(), [](const ICamera* camera) { return !camera->DrawsInto(); });
    return found == _cameras.rend() ? nullptr : *found;
}

const Material& Display::FlatMaterial() {
    if (!_flat) _flat = std::make_unique<Material>(Shader::FromFile("Assets/Shaders/Interface.glsl"));
    return *_flat;
}

void Display::Step() {
    if (++_skippedFrames < RenderInterval) return;
    _skippedFrames = 0;
    Light();
    const auto shown = Look();
    if (!_surface->HasLostPicture() && shown == _shown) return;
    _shown = shown;
    ++_drawnFrames;
    if (_surface->IsVisible())
        Draw();
    else
        _painter.Done = {0, _seenTriangles};
}

Fingerprint Display::Look() {
    Fingerprint shown;
    _seenTriangles = 0;
    shown.Add(_painter.Globals);
    EachView(
        [&](const std::vector<IVisible*>& visibles, const View& view, const Texture& target, const std::optional<Color>& clear) {
            Collect(visibles, view);
            shown.Add(_list);
            _seenTriangles += _list.Triangles();
            shown.AddValue(view.WorldToClip());
            shown.AddValue(view.Pixels());
            shown.AddValue(target.Identity().get());
            if (clear) shown.AddValue(*clear);
        });
    return shown;
}

void Display::Draw() {
    _painter.Done = {};
    Light();
    EachView(
        [&](const std::vector<IVisible*>& visibles, const View& view, const Texture& target, const std::optional<Color>& clear) {
            Collect(visibles, view);
            if (&visibles == &_world && _lighting->HasSun()) _shadows->Cast(_list, _lighting->SunDirection, view, _painter);
            _painter.Draw(_list, view, target, clear);
        });
    if (_surface->IsVisible()) {
        _painter.Device().CopyToWindow(*_picture, _surface->Pixels());
        _surface->Present();
    }
    _painter.Device().FreeUnused();
}

// The cameras' textures first, since others may show them; the screen's own things last.
template <class Visit>
void Display::EachView(Visit&& visit) {
    const auto size = _surface->Pixels();
    if (!_picture || _picture->Width() != size.x || _picture->Height() != size.y) _picture = Texture::ToDrawInto(size.x, size.y);
    bool isScreenClear = false;
    for (const bool isOnScreen : {false, true}) {
        for (const auto* camera : _cameras) {
            if ((camera->DrawsInto() == nullptr) != isOnScreen) continue;
            const auto& target = isOnScreen ? *_picture : *camera->DrawsInto();
            visit(_world, camera->See({target.Width(), target.Height()}), target, std::optional(camera->Background()));
            isScreenClear |= isOnScreen;
        }
    }
    visit(_screen, View::Screen(Vector2(size)), *_picture, isScreenClear ? std::nullopt : std::optional(Color::Black));
}

void Display::Light() {
    Lighting lighting;
    for (const auto* light : _lights) light->Shine(lighting);
    if (_lighting && *_lighting == lighting) return;
    lighting.GiveTo(_painter.Globals);
    _lighting = std::make_unique<Lighting>(std::move(lighting));
}

void Display::Collect(const std::vector<IVisible*>& visibles, const View& view) {
    _list.Clear();
    for (auto* visible : visibles) visible->Show(_list, view);
}

Picture Display::TakePicture() {
    Draw();
    return _painter.Device().Read(*_picture);
}
