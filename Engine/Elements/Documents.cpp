/*
 * Drives panels from the frame loop: each Interface phase fits the shared screen panel to the
 * display, refreshes its safe-area variables and then updates the registered panels. Sheets and
 * the theme are remembered here, so a panel added later starts with the same ones. Screen
 * documents share one panel, and each enters its top element at the index it has in _documents.
 */
#include "Elements/Documents.h"

#include "Canvas/EventSystem.h"
#include "Display/Display.h"
#include "Display/Material.h"
#include "Elements/ScreenDocument.h"
#include "Elements/StyleSheet.h"
#include "Input/Input.h"
#include "Loop/Loop.h"
#include "Text/TextEngine.h"

#include <fmt/format.h>

Documents::Documents(Loop& loop, Assets& assets, Display& display, TextEngine& text, EventSystem& events, const Input& input)
    : _assets(assets), _display(display), _text(text), _events(events), _images(assets), _screen(text) {
    Add(_screen);
    loop.On(Phase::Events, *this, [this, &input] {
        if (input.WentDown("escape")) _screen.SendBack();
    });
    loop.On(Phase::Interface, *this, [this, &loop] { Step(loop.Time().Real()); });
}

Documents::~Documents() = default;

const Material& Documents::Look(bool isInWorld) {
    if (!_look) {
        _look = std::make_unique<Material>(Shader::FromFile(_assets.PathOf("Shaders/Elements.glsl")));
        _worldLook = std::make_unique<Material>(*_look);
        _worldLook->State.DepthTest = true;
    }
    return isInWorld ? *_worldLook : *_look;
}

Vector2 Documents::ToPanel(Vector2 point) const {
    // With a display 1600 pixels high and 2 pixels per unit, (100, 1500) becomes (50, 50).
    return Vector2(point.x, _display.Size().y - point.y) / _screen.PixelsPerUnit();
}

void Documents::Step(double realTime) {
    const Vector2 pixels = _display.Size();
    // Whatever fits a short phone fits every screen: a tablet has as many units from top to bottom, and more across.
    constexpr float leastHeight = 700;
    // 1080 x 2400 pixels give min(2.7, 3.43) = 2.7, so 400 x 889 units. The lower limit keeps the
    // division below from failing on an empty display.
    const float scale = std::max(std::min(pixels.x / ReferenceWidth, pixels.y / leastHeight), 0.01f);
    _screen.SetSize(pixels / scale, scale);
    TellSafeArea();
    // Updating from a copy lets panels come and go meanwhile: a removed one is skipped before it
    // is touched, a new one waits for the next frame.
    _updating = _panels;
    for (Panel* panel : _updating)
        if (std::ranges::find(_panels, panel) != _panels.end()) panel->Update(realTime);
}

// Sheets say "var(--safe-top)" and the like to keep clear of what the device covers, such as its camera.
void Documents::TellSafeArea() {
    const Vector2 pixels = _display.Size();
    const Rect safe = _display.SafeArea();
    // In the order left, top, right, bottom. The safe area counts from the lower left, so its Y is
    // what is covered at the bottom.
    const Vector4 covered = Vector4(safe.X, pixels.y - safe.Max().y, pixels.x - safe.Max().x, safe.Y) / _screen.PixelsPerUnit();
    if (_screen.CoveredEdges() == covered) return;
    _screen.SetCoveredEdges(covered);
    // Starting from the shared sheets replaces the previous safe-area sheet instead of piling up
    // another.
    auto sheets = _sheets;
    sheets.push_back(StyleSheet::Parse(
        fmt::format("#panel {{ --safe-left: {:.2f}px; --safe-top: {:.2f}px; --safe-right: {:.2f}px; --safe-bottom: {:.2f}px }}",
                    covered.x, covered.y, covered.z, covered.w),
        "safe area"));
    _screen.Top().SetSheets(std::move(sheets));
}

void Documents::AddSheet(std::shared_ptr<const StyleSheet> sheet) {
    for (Panel* panel : _panels) panel->Top().AddSheet(sheet);
    _sheets.push_back(std::move(sheet));
}

void Documents::SetDark(bool isDark) {
    _isDark = isDark;
    for (Panel* panel : _panels) Dress(*panel);
}

void Documents::Dress(Panel& panel) {
    panel.Top().EnableClass("theme-dark", _isDark);
    panel.Top().EnableClass("theme-light", !_isDark);
}

void Documents::Add(Panel& panel) {
    _panels.push_back(&panel);
    Dress(panel);
    panel.Top().SetSheets(_sheets);
}

void Documents::Add(ScreenDocument& document) {
    // Among equals the latest lies in front.
    Element& top = _screen.Top();
    // With orders 0, 1, 1, 3 a new 1 gets index 3, behind the 3.
    std::size_t index = 0;
    while (index < _documents.size() && _documents[index]->SortingOrder() <= document.SortingOrder()) ++index;
    _documents.insert(_documents.begin() + std::ptrdiff_t(index), &document);
    top.Insert(index, document.Root().shared_from_this());
    _display.AddToScreen(document);
    _events.Add(document);
}

void Documents::Remove(ScreenDocument& document) {
    std::erase(_documents, &document);
    document.Root().RemoveFromParent();
    _display.Remove(document);
    _events.Remove(document);
}
