// Sequencers, chains and controls are made from the text of a template, as scenes make them.
#pragma once
#include "AnimSequencer/AnimSequencerComponents.h"
#include "AnimSequencer/Sequencer/AnimSequencer.h"
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryAdapterInitializer.h"
#include "Canvas/CanvasComponents.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "Scene/ComponentTypes.h"
#include "Support/KeptLog.h"
#include "Tweens/Tweens.h"

#include <gmock/gmock.h>

// Adds the tween factory and the component types to the canvas fixture's engine before a test
// makes anything, because templates name their components by type.
struct SequencerFixture : CanvasFixture {
    SequencerFixture() {
        TweenLibraryAdapterInitializer::RegisterFactory(App.Get<Tweens>());
        AddCanvasComponents(App.Get<ComponentTypes>());
        AddAnimSequencerComponents(App.Get<ComponentTypes>());
    }

    SceneObject& Make(const std::string& json) {
        Template file;
        file.File = "Test.json";
        file.Content = Json::Parse(json);
        // Top is what the helpers below read, so a second Make redirects them to the new object
        // while the earlier one stays in the scene.
        return *(Top = &App.Get<Scenes>().Instantiate(file, &Root.Object()));
    }
    // An object with a sequencer that moves it from x = 0 to x = 100.
    static std::string Mover(const std::string& name, float seconds, const std::string& settings = R"("activation": "Never")",
                             const std::string& moreComponents = "") {
        return R"({"name": ")" + name + R"(", "components": [{"type": "FlowMotion", "settings": {)" + settings +
               R"(}, "steps": [{"target": ".", "duration": )" + std::to_string(seconds) +
               R"(, "actions": [{"type": "Position", "to": [100, 0, 0]}]}]})" + (moreComponents.empty() ? "" : ",") +
               moreComponents + "]}";
    }

    // The path has to lead to an existing child, and The needs a component of the type it asks
    // for; both results are dereferenced unchecked.
    SceneObject& At(std::string_view path) const { return path.empty() ? *Top : *Top->Child(path); }
    template <class T>
    T& The(std::string_view path = "") const {
        return *At(path).Find<T>();
    }
    float X(std::string_view path = "") const { return At(path).GetTransform().LocalPosition().x; }

    // In frames of 10 ms.
    void Run(double seconds) {
        // Rounding keeps the frame count exact: 0.29 * 100 is slightly below 29 in floating point
        // and would otherwise be cut to 28 frames.
        for (int frame = 0; frame < int(std::lround(seconds * 100)); ++frame) {
            Hand.Step();
            App.Step(0.01);
        }
    }
    // In the middle of the screen.
    void Press() {
        Hand.FingerDown(0, {200, 150});
        Run(0.01);
    }
    void Release() {
        Hand.FingerUp(0, {200, 150});
        Run(0.01);
    }
    void Tap() {
        Press();
        Release();
    }
    void Note(AuthoredEvent& event, std::string note) {
        // The text is captured by value because the event may fire long after Note has returned.
        event.Subscribe(_listener, [this, note] { Notes.push_back(note); });
    }

    KeptLog Logged;
    SceneObject* Top = nullptr;
    std::vector<std::string> Notes;

private:
    // Members are destroyed in reverse order, so the listener, declared last, goes before the
    // Notes that its callbacks write to.
    struct Listener : Living {
    } _listener;  // the notes end before the engine does
};
