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
    const auto found = std::ranges::find(_cameras, nullptr, &ICamera::DrawsInto);
    return found == _cameras.end() ? nullptr : *found;
}

const Material& Display::FlatMaterial() {
    if (!_flat) _flat = std::make_unique<Material>(Shader::FromFile("Assets/Shaders/Interface.glsl"));
    return *_flat;
}

void Display::Step() {
    if (++_skippedFrames < RenderInterval) return;
    Draw();
}

void Display::Draw() {
    _skippedFrames = 0;
    ++_drawnFrames;
    _painter.Done = {};
    const auto size = _surface->Pixels();
    if (!_picture || _picture->Width() != size.x || _picture->Height() != size.y) _picture = Texture::ToDrawInto(size.x, size.y);

    Light();
    bool isScreenClear = false;
    for (const auto* camera : _cameras) {
        const auto& target = camera->DrawsInto() ? *camera->DrawsInto() : *_picture;
        const auto view = camera->See({target.Width(), target.Height()});
        Collect(_world, view);
        if (_lighting->HasSun()) _shadows->Cast(_list, _lighting->SunDirection, view, _painter);
        _painter.Draw(_list, view, target, camera->Background());
        isScreenClear |= &target == _picture.get();
    }
    const auto screen = View::Screen(Vector2(size));
    Collect(_screen, screen);
    _painter.Draw(_list, screen, *_picture, isScreenClear ? std::nullopt : std::optional(Colour::Black));

    if (_surface->IsVisible()) {
        _painter.Device().CopyToWindow(*_picture, size);
        _surface->Present();
    }
    _painter.Device().FreeUnused();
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
