/*
 * Keeps one finished picture of the world and the screen's own items, and paints it again only
 * when something would look different. Step decides whether a frame is due, Collect gathers what
 * the cameras and the screen show into _shots and _screenItems, Look hashes it, and Paint draws it
 * if the hash is new. Paint reads what Collect has left behind, such as the targets and the
 * lighting, so Collect must have run before it. Cameras and lights are held as plain pointers and
 * must be removed before they die.
 */
#include "Display/Display.h"

#include "Display/BuiltInShaders.h"
#include "Display/Material.h"
#include "Display/Scenery/SceneryBatches.h"
#include "Display/Scenery/ShadowMap.h"
#include "Display/SteadySurface.h"
#include "Loop/Loop.h"

#include <algorithm>
#include <chrono>

#include <glm/common.hpp>

namespace {

// A target that already fits is kept. A new one has another identity, which changes the
// fingerprint, so the picture is painted into it.
void FitTarget(std::shared_ptr<Texture>& target, glm::ivec2 size, int samples) {
    if (!target || target->Width() != size.x || target->Height() != size.y || target->Samples() != samples)
        target = Texture::ToDrawInto(size.x, size.y, samples);
}

bool IsDrawnByProcessor(const Surface& surface, const GraphicsDevice& device) {
    return surface.IsVisible() && device.IsSoftware();
}

}  // namespace

// _painter is built from *_surface, so _surface has to stay declared before it.
Display::Display(std::unique_ptr<Surface> surface)
    : _surface(std::make_unique<SteadySurface>(std::move(surface))),
      _painter(*_surface),
      _flat(std::make_unique<Material>(std::make_shared<Shader>("Flat", FlatShaderSource))),
      _scenery(std::make_unique<SceneryBatches>()),
      _shadows(std::make_unique<ShadowMap>()) {}

Display::Display(std::unique_ptr<Surface> surface, Loop& loop) : Display(std::move(surface)) {
    _clocks = &loop.Time();
    loop.On(Phase::Draw, *this, [this] { Step(); });
}

// Defined here, where the types that the header only declares are complete, since unique_ptr needs
// that to delete them.
Display::~Display() = default;

void Display::Remove(IVisible& visible) {
    _world.Remove(visible);
    _screen.Remove(visible);
}

// Keeps the list sorted by order, with equal ones as they came: among orders 0, 0 and 1, another 0
// goes third. The order is read only here.
void Display::Add(ICamera& camera) {
    _cameras.insert(std::ranges::upper_bound(_cameras, camera.Order(), {}, &ICamera::Order), &camera);
}

void Display::Remove(ICamera& camera) { std::erase(_cameras, &camera); }

ICamera* Display::MainCamera() const {
    const auto found =
        std::find_if(_cameras.rbegin(), _cameras.rend(), [](const ICamera* camera) { return !camera->DrawsInto(); });
    // The search from the back has found the highest order, and among equal ones the camera added
    // last.
    return found == _cameras.rend() ? nullptr : *found;
}

void Display::Step() {
    const bool isVisible = _surface->IsVisible();
    // True only in the first step after the surface has disappeared, so the memory is freed once
    // and not in each hidden frame.
    if (std::exchange(_wasVisible, isVisible) && !isVisible) FreeGraphicsMemory();
    _painter.Device().FreeUnused();
    const bool hasLostAll = isVisible && !_painter.Device().HasCopies();
    // With an interval of 3, two steps return here and the third goes on. A visible surface
    // without its copies doesn't wait.
    if (++_skippedFrames < RenderInterval && !hasLostAll) return;
    _skippedFrames = 0;
    const bool hadCamera = !_shots.empty();
    Collect();
    if (hadCamera && _shots.empty()) return;  // the one frame between two scenes would flash black
    const auto shown = Look();
    if (!_surface->HasLostPicture() && !hasLostAll && shown == _shown) return;
    _shown = shown;
    ++_drawnFrames;
    if (isVisible) return Paint();

    auto& done = _painter.Device().Done;
    done = {.Triangles = _screenItems.Triangles()};
    for (const auto& shot : _shots) done.Triangles += shot.Items.Triangles();
}

void Display::Draw() {
    Collect();
    Paint();
}

Picture Display::TakePicture() {
    Draw();
    return _painter.Device().Read(*_picture);
}

// A window would stutter without a graphics card; pictures can take their time.
const PictureQuality& Display::Quality() const {
    static const QualityLevel usual;
    const QualityLevel& level = _levels ? _levels->CurrentLevel() : usual;
    return IsDrawnByProcessor(*_surface, _painter.Device()) ? level.WithoutGraphicsCard : level.Picture;
}

// The cameras with textures come first, since others may show them. Of those on the screen only the front one is seen.
void Display::Collect() {
    const auto& quality = Quality();
    const auto size = _surface->Pixels();
    const ICamera* main = MainCamera();
    const float resolution = main && IsDrawnByProcessor(*_surface, _painter.Device())
                                 ? _sharpness.ResolutionFor(main->See(Vector2(size)), quality.Resolution)
                                 : quality.Resolution;
    const bool isScaled = main && resolution != 1;
    FitTarget(_picture, size, isScaled ? 0 : quality.Samples);
    // The world is drawn small and smoothed, then stretched over _picture, which needs no samples
    // of its own in that case. A screen of 1920 by 1080 at a resolution of 0.5 gives 960 by 540;
    // the 1 keeps a tiny window from a size of 0.
    if (isScaled)
        FitTarget(_scaledWorld, glm::max(glm::ivec2(Vector2(size) * resolution), 1), quality.Samples);
    else
        _scaledWorld.reset();
    Light();
    _scenery->Update();

    // Shots are used again, so that their lists keep their memory. The resize below drops those
    // left over from a frame with more cameras.
    std::size_t count = 0;
    const auto shoot = [&](const ICamera& camera, const Texture& target, Vector2 pixels) {
        if (count == _shots.size()) _shots.emplace_back();
        Shot& shot = _shots[count++];
        shot.Target = &target;
        shot.Seen = camera.See(pixels);
        shot.Background = camera.Background();
        shot.Items.Clear();
        _scenery->Show(shot.Items, shot.Seen);
        _world.Show(shot.Items, shot.Seen);
    };
    for (const auto* camera : _cameras)
        if (const auto* target = camera->DrawsInto()) shoot(*camera, *target, {target->Width(), target->Height()});
    // Seen at the full size even if the target is smaller, so scaling changes the sharpness but
    // not what is in view.
    if (main) shoot(*main, isScaled ? *_scaledWorld : *_picture, Vector2(size));
    _shots.resize(count);

    _screenItems.Clear();
    _screen.Show(_screenItems, View::Screen(Vector2(size)));
}

void Display::Light() {
    Lighting lighting;
    for (const auto* light : _lights) light->Shine(lighting);
    // The globals count in the fingerprint, so they are left alone while the light stays the same.
    // The first call always gets past this line, as _lighting is still empty, and Paint relies on
    // it being set.
    if (_lighting == lighting) return;
    lighting.GiveTo(_painter.Globals);
    _lighting = lighting;
}

Fingerprint Display::LookBeneathScreenItems() const {
    Fingerprint shown;
    shown.Add(_painter.Globals);
    shown.AddValue(_scenery->ShadowRevision());
    shown.AddValue(&Quality());
    for (const auto& shot : _shots) {
        shown.Add(shot.Items);
        shown.AddValue(shot.Seen.WorldToClip());
        shown.AddValue(shot.Target->Identity().get());
        shown.AddValue(shot.Background);
        // Added only for animated shaders; otherwise the running clock would make each frame look
        // new.
        if (shot.Items.IsAnimated()) shown.AddValue(Time());
    }
    shown.AddValue(_picture->Identity().get());
    shown.AddValue(_surface->Pixels());
    return shown;
}

Fingerprint Display::Look() const {
    Fingerprint shown = LookBeneathScreenItems();
    shown.Add(_screenItems);
    if (_screenItems.IsAnimated()) shown.AddValue(Time());
    return shown;
}

// The picture is kept between frames, so the pixels outside the damage needn't be painted again. None means all of them.
std::optional<Rect> Display::FindDamage() {
    // Compare also remembers this frame for the next one, so it runs even when its result goes
    // unused below.
    const auto damage = _damage.Compare(LookBeneathScreenItems(), _screenItems, Size());
    const bool usesOtherTargets = std::ranges::any_of(_shots, [this](const Shot& shot) { return shot.Target != _picture.get(); });
    // Mesa's software renderer lets samples through half a pixel outside the scissor, which would leave seams.
    const bool wouldLeak = _picture->Samples() > 0 && _painter.Device().IsSoftware();
    return usesOtherTargets || wouldLeak ? std::nullopt : damage;
}

void Display::Paint() {
    const auto start = std::chrono::steady_clock::now();
    auto& device = _painter.Device();
    const auto& quality = Quality();
    // The copies on the graphics card are gone, so they are requested again. An emptied _damage
    // knows no earlier frame, which makes the whole picture count as damaged.
    if (!device.HasCopies()) {
        _scenery->PreloadAgain();
        _world.PreloadAgain();
        _shadows->DrawAgain();
        _damage = {};
    }
    if (!device.BeginFrame(Time(), quality.SoftShadows)) return;
    _scenery->Preload(device);
    _world.PreloadNewcomers(device);
    _shadows->Update(*_scenery, _lighting->SunDirection, _lighting->HasSun() ? quality.ShadowMapSize : 0, _painter);

    // Comes after BeginFrame has agreed, so that the next frame is never compared with one that
    // wasn't painted.
    const auto damage = FindDamage();
    for (const auto& shot : _shots)
        _painter.Draw(shot.Items, {.Target = *shot.Target, .Seen = shot.Seen, .Clear = shot.Background, .Region = damage});
    // Must come before the screen's items, which are then drawn at full resolution over the
    // stretched world.
    if (_scaledWorld) device.Copy(*_scaledWorld, *_picture);
    // A main camera has already painted its background over the picture. Without one, the pixels
    // of the last frame would stay.
    const auto clear = MainCamera() ? std::nullopt : std::optional(Color::Black);
    _painter.Draw(_screenItems, {.Target = *_picture, .Seen = View::Screen(Size()), .Clear = clear, .Region = damage});
    device.Done.Damage = damage;

    if (_surface->IsVisible()) {
        device.CopyToWindow(*_picture, _surface->Pixels());
        _surface->Present();
        _sharpness.Measure(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    device.EndFrame();
}

float Display::Time() const { return _clocks ? float(_clocks->Game()) : 0; }
