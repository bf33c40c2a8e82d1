#pragma once
#include "Npc/NpcKey.h"

class NpcUnlockSpot;

// Shows the arrival of a character who has just been unlocked.
class INpcUnlockPresenter {
public:
    virtual ~INpcUnlockPresenter() = default;
    virtual void RegisterSpot(NpcUnlockSpot& spot) = 0;
    virtual void UnregisterSpot(NpcUnlockSpot& spot) = 0;
    virtual bool IsArriving(NpcKey npcKey) const = 0;
};
