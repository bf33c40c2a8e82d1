// The reward chest as the app plays it, with its own scene, on a host that only listens.
#pragma once
#include "Animation/ChestAnimationController.h"
#include "Application/CoreComponents.h"
#include "Audio/AudioSource.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Canvas/TextLabel.h"
#include "Display/Surface.h"
#include "Facilities/Facilities.h"
#include "Input/Input.h"
#include "MockHost/DefaultMockResponder.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"
#include "UpgradableChestComponents.h"
#include "Widgets/VectaPlayer.h"

#include <gtest/gtest.h>

// Remembers what the tests wait for or count: that the activity was entered, and each completed
// session with its grading model and tracking data, in order of arrival.
struct ListeningHost final : DefaultMockResponder {
    bool HasEntered = false;
    std::vector<std::pair<Json, Json>> CompletedSessions;

private:
    Task<> OnMessageOnEngioDidEnterActivity() override {
        HasEntered = true;
        co_return;
    }
    Task<> OnMessageOnSessionCompleted(Json gradingModel, Json trackingData) override {
        CompletedSessions.emplace_back(gradingModel, trackingData);
        co_return;
    }
};

// Sets up an engine with the chest's components and the "Bootstrap" scene. A test then calls
// Start, taps and runs frames, and may End and Start again on the same engine.
struct ChestFixture : testing::Test {
    ChestFixture() {
        AddFacilities(App, std::make_unique<OffscreenSurface>(100, 200), {{Files.Path + "/data", Files.Path + "/cache"}, true});
        App.Add<EngioBridgePlatform>(
            [this](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, Host); });
        AddCoreComponents(App.Get<ComponentTypes>());
        AddUpgradableChestComponents(App.Get<ComponentTypes>());
        AddUpgradableChestArtboards(App.Get<VectaPlayer>());
        App.Get<Scenes>().Load("Bootstrap").Forget();
        Run(0.2);
    }

    void Run(double seconds) {
        // Counts in frames of a sixtieth of a second. Adding 0.5 rounds to the nearest, as the
        // conversion to int cuts off: 0.2 seconds give 12.5 and so 12 frames.
        for (int frames = int(seconds * 60 + 0.5); frames > 0; --frames) App.Step();
    }
    // The task is not awaited, so callers step frames afterwards to let the message take effect.
    void Send(LifecycleAction action, Json payload = {}) {
        Host->Receiver->ReceiveMessage(BridgeMessage::Lifecycle{action, "UpgradableChestActivity", std::move(payload), {}})
            .Forget();
    }
    // The first tier text belongs to tier 1, while the calls to action go by the taps made so far,
    // from "zero" before the first.
    void Start(int startingTier, int finalTier) {
        Start(Json::Object{{"startingTier", startingTier},
                           {"finalTier", finalTier},
                           {"callToActionText", Json::List{"zero", "one", "two", "three"}},
                           {"tierText", Json::List{"Common", "Rare", "Epic", "Mega"}}});
    }
    void Start(Json payload) {
        // Reset because a test may start several times, and the flag of an earlier start would end
        // the wait at once.
        Host->HasEntered = false;
        Send(LifecycleAction::StartActivity, std::move(payload));
        for (int i = 0; i < 200 && !Host->HasEntered; ++i) App.Step();
        // Leaves only this method when it fails; the calling test goes on.
        ASSERT_TRUE(Host->HasEntered);
    }
    void End() {
        Send(LifecycleAction::EndActivity);
        Run(0.3);
    }
    // Takes two frames, one with the finger down and one with it up, so that each is seen by a
    // step of its own.
    void Tap() {
        App.Get<Input>().FingerDown(0, {10, 10});
        App.Step();
        App.Get<Input>().FingerUp(0, {10, 10});
        App.Step();
    }

    // Splits the path at its first slash: "Stage/Stages/First" looks for the root "Stage" and then
    // for its child "Stages/First". A path without a slash means the root itself. The scene must
    // be loaded, so this belongs between Start and End.
    template <class T>
    T& Find(const std::string& path) {
        const auto root = path.substr(0, path.find('/'));
        for (SceneObject* object : App.Get<Scenes>().Find("UpgradableChest")->Roots())
            if (object->Name == root) return *(path == root ? object : object->Child(path.substr(root.size() + 1)))->Find<T>();
        throw std::runtime_error(path);
    }
    TextLabel& TierText() { return Find<TextLabel>("Stage/TierText"); }
    TextLabel& CallToAction() { return Find<TextLabel>("Stage/CallToAction"); }

    // Destroyed in reverse order, so the engine is gone before the host and before its files are
    // deleted.
    TemporaryFolder Files;
    std::shared_ptr<ListeningHost> Host = MakeAlone<ListeningHost>();
    Engine App;
    // Refers to a player that the engine owns, so it must be declared after App. It is added
    // before the constructor's body adds the rest.
    TremorluxPlayer& Haptics = App.Add<TremorluxPlayer>(nullptr, TremorluxPlayer::Ticking::ByHand);
};
