// The world's interface on an off-screen phone, 400 × 800 units at two pixels each.
#pragma once
#include "Canvas/EventSystem.h"
#include "Display/Display.h"
#include "Elements/Documents.h"
#include "Elements/ScreenDocument.h"
#include "Input/Input.h"
#include "Runtime/Engine.h"
#include "Text/TextEngine.h"
#include "Tweens/Tweens.h"
#include "UI/KivoWorldInterface.h"

#include <gtest/gtest.h>

// Members are built from top to bottom and take the ones above them as arguments, so their order
// matters.
struct InterfaceFixture : testing::Test {
    Engine App;
    Display& Screen = App.Add<Display>(std::make_unique<OffscreenSurface>(800, 1600), App.Get<Loop>());
    Input& Hand = App.Add<Input>();
    EventSystem& Events = App.Add<EventSystem>(App.Get<Loop>(), Hand);
    TextEngine& Text = App.Add<TextEngine>();
    Documents& All = App.Add<Documents>(App.Get<Loop>(), App.Get<Assets>(), Screen, Text, Events, Hand);

    Tweens& Motions = App.Add<Tweens>(App.Get<Loop>());

    InterfaceFixture() { AddKivoWorldInterface(All, App.Get<Assets>()); }

    ScreenDocument& Open(const std::string& xml, int order = 0) {
        auto& object = App.Get<Scenes>().Create("Document");
        // Kept inactive until template and order are set, so the document comes up with both. The
        // frame afterwards lets it build before the caller looks.
        object.SetActive(false);
        auto& document = object.Add<ScreenDocument>();
        document.SetTemplate(ElementTemplate::Parse(xml, "Test.xml"));
        document.SetSortingOrder(order);
        object.SetActive(true);
        App.Step();
        return document;
    }
    // Five equal frames, so Run(1) moves in steps of 0.2 seconds and animations pass through
    // stages in between.
    void Run(double seconds) {
        for (int i = 0; i < 5; ++i) App.Step(seconds / 5);
    }
    // In panel units.
    void Tap(Vector2 place) {
        // Panel heights count from the top and pixels from the bottom: (200, 100) becomes (400,
        // 1400).
        const Vector2 pixels(place.x * 2, Screen.Size().y - place.y * 2);
        Events.Down(0, pixels);
        Events.Up(0, pixels);
    }
};
