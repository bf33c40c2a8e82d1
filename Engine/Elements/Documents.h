// All documents of an engine: the panel that those on the screen share, the element types that templates may use, and
// their update in each frame.
#pragma once
#include "Elements/ElementImages.h"
#include "Elements/ElementTypes.h"
#include "Elements/Panel.h"
#include "Tasks/Living.h"

class Assets;
class Display;
class EventSystem;
class Input;
class Loop;
class Material;
class ScreenDocument;
class StyleSheet;

class Documents final : public Living {
public:
    Documents(Loop& loop, Assets& assets, Display& display, TextEngine& text, EventSystem& events, const Input& input);
    ~Documents();

    static constexpr float ReferenceWidth = 400;  // of a phone held upright, in panel units

    ElementTypes& Types() { return _types; }
    // Its top element receives every event that bubbles up from any document on the screen.
    Panel& Screen() { return _screen; }
    // From pixels, counted from the lower left corner, to the screen's panel.
    Vector2 ToPanel(Vector2 point) const;

    // Adds a sheet to every panel, present and future. Meant for the design tokens and the shared controls.
    void AddSheet(std::shared_ptr<const StyleSheet> sheet);
    bool IsDark() const { return _isDark; }
    void SetDark(bool isDark);

    // Called by the document components.
    void Add(Panel& panel);
    void Remove(Panel& panel) { std::erase(_panels, &panel); }
    void Add(ScreenDocument& document);
    void Remove(ScreenDocument& document);
    Display& GetDisplay() { return _display; }
    TextEngine& Text() { return _text; }
    ElementImages& Images() { return _images; }
    // The material that documents are drawn with. In the world it tests depth, so nearer objects hide the document.
    const Material& Look(bool isInWorld = false);

private:
    void Step(double realTime);
    void Dress(Panel& panel);
    void TellSafeArea();

    Assets& _assets;
    Display& _display;
    TextEngine& _text;
    EventSystem& _events;
    ElementTypes _types;
    ElementImages _images;
    std::vector<std::shared_ptr<const StyleSheet>> _sheets;
    std::unique_ptr<Material> _look, _worldLook;
    Panel _screen;
    std::vector<Panel*> _panels;
    std::vector<Panel*> _updating;            // those of this frame; kept so that a still one allocates nothing
    std::vector<ScreenDocument*> _documents;  // from back to front
    bool _isDark = false;
};
