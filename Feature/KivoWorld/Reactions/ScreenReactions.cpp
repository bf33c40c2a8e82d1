/*
 * Takes reaction requests from the queue to a widget of the shared panel and back again. Queue
 * stores a request, ReleaseNext hands the oldest to Play when nothing is active, and Activate
 * finds the widget and lists it. Advance keeps it over its character. A reaction ends when its
 * widget is hidden, its time runs out or Clear drops it, and all three go through ReclaimIf, which
 * releases the widget and completes the task that callers may await.
 */
#include "Reactions/ScreenReactions.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Foundation/KivoWorldLog.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Records/EnumNames.h"

#include <fmt/format.h>

namespace {

constexpr float ReactionTimeoutSeconds = 4;

}  // namespace

Task<> ScreenReactions::Queue(Request request) {
    // Taken before the request is moved into the queue, after which it could no longer be read.
    auto ended = request.Ended.Result();
    if (_npcs.TryGetNpcControllerForKey(request.Identity.first))
        _pendingReactions.push_back(std::move(request));
    else
        request.Ended.Complete();
    return ended;
}

void ScreenReactions::ReleaseNext() {
    // Any active reaction holds the queue back, even an emote that was played directly.
    if (_pendingReactions.empty() || !_activeReactions.empty()) return;
    auto request = std::move(_pendingReactions.front());
    _pendingReactions.pop_front();
    Play(std::move(request), false);
}

void ScreenReactions::Play(Request request, bool skipLeadIn) {
    const NpcKey npcKey = request.Identity.first;
    if (auto* widget = _npcs.TryGetNpcControllerForKey(npcKey) ? Activate(request) : nullptr) {
        // Configured and placed before it plays, so that it starts with its own content and
        // position.
        request.Configure(*widget);
        Place(*widget, npcKey);
        widget->Play(skipLeadIn);
    }
    // Ends a request that couldn't play or only restarted a running reaction. For a new one,
    // Activate has swapped in a fresh completion, so the caller goes on waiting.
    request.Ended.Complete();
}

// A new reaction takes over the request's completion. One that is playing already begins again, and keeps its own.
IVectaReaction* ScreenReactions::Activate(Request& request) {
    const auto identity = request.Identity;
    if (const auto active = std::ranges::find(_activeReactions, identity, &ActiveReaction::Identity);
        active != _activeReactions.end()) {
        // A restart gets the full time limit again.
        active->RemainingSeconds = ReactionTimeoutSeconds;
        return active->Widget.Lock().get();
    }
    auto* widget = dynamic_cast<IVectaReaction*>(_panel.TryAcquireWidget(request.IsOfType));
    if (!widget) {
        KivoWorldLog.Warning(
            fmt::format("No free {} on the shared Vecta panel to react for NPC {}", identity.second, EnumName(identity.first)));
        return nullptr;
    }
    // The identity is captured by value, since the request is gone by the time the widget hides.
    auto hiddenHandler = widget->Hidden.Subscribe(
        *this, [this, identity] { ReclaimIf([&](const ActiveReaction& reaction) { return reaction.Identity == identity; }); });
    _activeReactions.push_back(
        {identity, widget, ReactionTimeoutSeconds, std::move(hiddenHandler), std::exchange(request.Ended, {})});
    return widget;
}

// A widget that can't be placed stays where it was.
void ScreenReactions::Place(IVectaReaction& widget, NpcKey npcKey) const {
    const Camera* camera = _camera.RenderCamera();
    const auto* npc = _npcs.TryGetNpcControllerForKey(npcKey);
    if (!camera || !npc) return;
    const Vector3 point = camera->WorldToScreen(npc->GetQuestIndicatorPosition());
    // A point that isn't in front of the camera would still give screen coordinates, but
    // misleading ones.
    if (point.z > 0) widget.SetStartScreenPosition(point);
}

void ScreenReactions::Advance(float seconds) {
    for (auto& reaction : _activeReactions) {
        reaction.RemainingSeconds -= seconds;
        if (const auto widget = reaction.Widget.Lock()) Place(*widget, reaction.Identity.first);
    }
    // Reclaimed after the loop, because ReclaimIf erases from the list that the loop walks. With
    // steps of 0.5 s, the limit of 4 s is reached in the eighth call.
    ReclaimIf([](const ActiveReaction& reaction) { return reaction.RemainingSeconds <= 0; });
}

void ScreenReactions::Clear(IScreenVectaPanelProvider::WidgetTest isSpared) {
    // Emptied before anything completes, so a request queued by someone who was waiting isn't
    // dropped with the old ones.
    auto dropped = std::exchange(_pendingReactions, {});
    ReclaimIf(
        [isSpared](const ActiveReaction& reaction) { return !isSpared || !reaction.Widget || !isSpared(*reaction.Widget); });
    for (auto& request : dropped) request.Ended.Complete();
}

// Whoever waited for a reaction may change the list, so the search starts anew after each.
void ScreenReactions::ReclaimIf(const std::function<bool(const ActiveReaction&)>& isOver) {
    while (true) {
        const auto found = std::ranges::find_if(_activeReactions, std::ref(isOver));
        if (found == _activeReactions.end()) return;
        // Taken off the list and unsubscribed before the widget is released, so hiding it can't
        // reclaim it twice. Completion comes last, when the list is consistent again.
        auto reaction = std::move(*found);
        _activeReactions.erase(found);
        reaction.HiddenHandler.Dispose();
        _panel.ReleaseWidget(reaction.Widget.Lock().get());
        reaction.Ended.Complete();
    }
}
