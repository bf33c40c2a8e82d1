/*
 * Holds at most one dialogue request: a newer one replaces the one that waits, and TryConsume
 * hands it over and empties the slot.
 */
#pragma once
#include "Npc/INpcDialogueRequestQueue.h"

#include <utility>

class NpcDialogueRequestQueue final : public INpcDialogueRequestQueue {
public:
    Event<>& RequestQueued() override { return _requestQueued; }
    void Request(NpcDialogueRequest request) override {
        _pending = std::move(request);
        /* Raised after the request is stored, so a listener can consume it at once. */
        _requestQueued.Raise();
    }
    void ClearPending() override { _pending.reset(); }
    std::optional<NpcDialogueRequest> TryConsume() override { return std::exchange(_pending, std::nullopt); }

private:
    std::optional<NpcDialogueRequest> _pending;
    Event<> _requestQueued;
};
