// The world without the celebration of a level, so that a test decides when the unlocks' turn has come.
#pragma once
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Maths/Random.h"
#include "Scene/SceneObject.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Unlocks/IUnlockPresentationQueue.h"
#include "WorldLevel/IRewardPresentationDirector.h"
#include "WorldLevel/IWorldScoreManager.h"

struct UnlockFixture : WorldFixture {
    struct Director final : Living, IRewardPresentationDirector {
        void SetAttentionGate(IWorldLevelIncreasedPresentationQueue&) override {}
        Task<> RunAsync(PostDialogueWorldScoreChangedSignal, CancelToken) override { co_return; }
        void Interrupt() override {}
        void RegisterStage(RewardStage stage, RewardStageHandler handler) override {
            // Handlers of the other stages are dropped, and a later registration for this stage
            // replaces the earlier one.
            if (stage == RewardStage::UnlockReveal) Reveal = handler;
        }
        void UnregisterStage(RewardStage, const RewardStageHandler&) override {}
        void RegisterRelease(RewardRelease) override {}
        void UnregisterRelease(const RewardRelease&) override {}

        std::optional<RewardStageHandler> Reveal;
    };
    struct Hold final : IUnlockPresentationHold {
        bool IsHeld(const std::string& unlockId) const override { return unlockId == HeldId; }
        Event<>& Changed() override { return OnChanged; }

        // Setting this tells nobody; a test raises OnChanged itself once it has changed the id.
        std::string HeldId;
        Event<> OnChanged;
    };

    UnlockFixture() {
        Random::Shared().Seed(1);
        Overrides = [](Scope& world) {
            world.Register<Director>().As<IRewardPresentationDirector>();
            world.Register<Hold>().As<IUnlockPresentationHold>();
        };
    }

    // The first score of a level: level 2 begins at 40, so the learner stands exactly on the
    // threshold.
    static float ScoreOf(int level) { return 20.0f * float(level); }
    void LaunchAtLevel(int level) {
        ChangePlayerState([level](Json& state) {
            state.Set("worldScore", ScoreOf(level));
            state.Set("onboardingStep", "complete");
        });
        Launch();
        Run(0.5);
    }
    void ReachLevel(int level) { Get<IWorldScoreManager>().ApplyServerScore(ScoreOf(level)); }
    Task<> RevealUpTo(int level, CancelToken token = {}) {
        return (*dynamic_cast<Director&>(Get<IRewardPresentationDirector>()).Reveal)({.Level = level}, std::move(token));
    }
    std::optional<SceneId> Place() const { return Get<ISceneCompositionManager>().CurrentSceneId(); }
};
