// A canvas on an off-screen display of 400 × 300 pixels, whose units are pixels.
#pragma once
#include "Canvas/Canvas.h"
#include "Canvas/Canvases.h"
#include "Canvas/Image.h"
#include "Display/Display.h"
#include "Input/Input.h"
#include "Runtime/Engine.h"
#include "Text/TextEngine.h"

#include <gtest/gtest.h>

struct CanvasFixture : testing::Test {
    explicit CanvasFixture(std::string assetFolder = "Assets") : App(std::move(assetFolder)) {}

    Engine App;
    Display& Screen = App.Add<Display>(std::make_unique<OffscreenSurface>(400, 300), App.Get<Loop>());
    Input& Hand = App.Add<Input>();
    EventSystem& Events = App.Add<EventSystem>(App.Get<Loop>(), Hand);
    TextEngine& Text = App.Add<TextEngine>();
    Canvases& All = App.Add<Canvases>(App.Get<Loop>(), App.Get<Scenes>(), Screen, Text, Events);
    Canvas& Root = App.Get<Scenes>().Create("Canvas").Add<Canvas>();

    // An object on the canvas, centred on a point that counts from the middle of its parent.
    SceneObject& Box(std::string name, Vector2 centre, Vector2 size, SceneObject* parent = nullptr) {
        SceneObject& object = App.Get<Scenes>().Create(std::move(name), parent ? parent : &Root.Object());
        auto& rect = RectTransform::Of(object);
        rect.SetSizeDelta(size);
        rect.SetAnchoredPosition(centre);
        return object;
    }
};
