// The world with a flat square for its town, in which characters can stand and stroll.
#pragma once
#include "Animation/Animator.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Maths/Random.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Scene/SceneObject.h"

// Bramwell, Mirra and Yarro have a home here. Yarro moves in at a score of 60.
struct CastFixture : WorldFixture {
    CastFixture() {
        Random::Shared().Seed(1);
        UseScene(SceneId::Overworld, "Npc/Square");
    }

    void LaunchWithCast() {
        Launch();
        RunUntil([&] { return Find(NpcKey::Bramwell) && Find(NpcKey::Mirra); });
        Step(2);
    }
    NpcController* Find(NpcKey npcKey) const { return Get<INpcManager>().TryGetNpcControllerForKey(npcKey); }
    Vector3 PlaceOf(NpcKey npcKey) const { return Find(npcKey)->GetTransform().Position(); }
    std::string_view StateOf(NpcKey npcKey) const { return Find(npcKey)->Object().FindBelow<Animator>()->NextState().Text(); }
};
