#include "Display/Display.h"

#include <algorithm>

Display::Display(std::unique_ptr<Surface> surface) : _surface(std::move(surface)), _painter(*_surface) {}

void Display::Remove(IVisible& visible) {
    std::erase(_world, &visible);
    std::erase(_screen, &visible);
}

void Display::Add(ICamera& camera) {
    _cameras.insert(std::ranges::upper_bound(_cameras, camera.Order(), {}, &ICamera::Order), &camera);
}

void Display::Remove(ICamera& camera) { std::erase(_cameras, &camera); }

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

    bool isScreenClear = false;
    for (const auto* camera : _cameras) {
        const auto& target = camera->DrawsInto() ? *camera->DrawsInto() : *_picture;
        Draw(_world, camera->See({target.Width(), target.Height()}), target, camera->Background());
        isScreenClear |= &target == _picture.get();
    }
    Draw(_screen, View::Screen(Vector2(size)), *_picture, isScreenClear ? std::nullopt : std::optional(Colour::Black));

    if (_surface->IsVisible()) {
        _painter.Device().CopyToWindow(*_picture, size);
        _surface->Present();
    }
    _painter.Device().FreeUnused();
}

void Display::Draw(const std::vector<IVisible*>& visibles, const View& view, const Texture& target,
                   const std::optional<Colour>& clear) {
    _list.Clear();
    for (auto* visible : visibles) visible->Show(_list, view);
    _painter.Draw(_list, view, target, clear);
}

Picture Display::TakePicture() {
    Draw();
    return _painter.Device().Read(*_picture);
}
