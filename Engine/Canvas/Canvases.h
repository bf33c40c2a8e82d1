// The interface pass of all canvases: follows the screen, lays out, and builds what changed.
#pragma once
#include "Canvas/MeshBuilder.h"
#include "Tasks/Living.h"

#include <memory>
#include <vector>

class Canvas;
class Display;
class EventSystem;
class Graphic;
class LayoutGroup;
class Loop;
class Material;
class Scenes;
class Selectable;
class TextEngine;

class Canvases final : public Living {
public:
    Canvases(Loop& loop, Scenes& scenes, Display& display, TextEngine& text, EventSystem& events);

    Vector2 ScreenSize() const;
    TextEngine& Text() const { return _text; }
    EventSystem& Events() const { return _events; }
    const Material& DefaultMaterial() const;
    const std::vector<Canvas*>& All() const { return _canvases; }

    // For canvases and what is on them.
    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);
    void Rearrange() { _isArranged = false; }  // something was shown, hidden or moved among others
    void BuildLater(Graphic& graphic);
    void FadeLater(Graphic& graphic);
    void LayOutLater(LayoutGroup& group);
    // Reports a failure and goes on; the graphic shows what it showed before, until something about it changes.
    void Build(Graphic& graphic);

    // The control that was used last, until something else is pressed.
    void Select(Selectable* selectable);
    Selectable* Selected() const { return _selected.Lock().get(); }

    int BuiltGraphics() const { return _builtGraphics; }  // since the start

    // Collects the visible graphics again, if they may have changed.
    void Arrange();

private:
    void Step(float seconds);
    void LayOut();

    Scenes& _scenes;
    Display& _display;
    TextEngine& _text;
    EventSystem& _events;
    std::vector<Canvas*> _canvases;
    std::vector<Canvas*> _fitting;  // scratch list, kept so that an idle frame allocates nothing
    std::vector<Ref<Graphic>> _dirty, _fading;
    std::vector<Ref<LayoutGroup>> _unlaid;
    Ref<Selectable> _selected;
    MeshBuilder _builder;
    long _arrangement = -1;
    int _textEdition = 0, _builtGraphics = 0;
    bool _isArranged = false, _mayNeedLayout = false;
};
