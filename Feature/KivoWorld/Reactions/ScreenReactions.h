#pragma once
#include "Npc/NpcKey.h"
#include "Reactions/Widgets/IVectaReaction.h"
#include "Records/TypeName.h"
#include "Tasks/Task.h"
#include "Widgets/IScreenVectaPanelProvider.h"

#include <deque>

class ICameraController;
class INpcManager;

// Plays widgets of the screen panel over characters. A character has at most one reaction of each type at a time.
class ScreenReactions : public Living {
public:
    ScreenReactions(const INpcManager& npcs, const ICameraController& camera, IScreenVectaPanelProvider& panel)
        : _npcs(npcs), _camera(camera), _panel(panel) {}

    // The task ends when the reaction has played, was dropped, or can't play.
    template <class Widget>
    Task<> QueueReaction(NpcKey npcKey, std::function<void(Widget&)> configure = {}) {
        return Queue(RequestFor(npcKey, std::move(configure)));
    }
    // Without its lead-in, whatever else is playing.
    template <class Widget>
    void PlayReactionNow(NpcKey npcKey, std::function<void(Widget&)> configure) {
        Play(RequestFor(npcKey, std::move(configure)), true);
    }

    template <class Widget>
    bool IsPending(NpcKey npcKey) const {
        return std::ranges::count(_pendingReactions, IdentityOf<Widget>(npcKey), &Request::Identity) > 0;
    }
    template <class Widget>
    Widget* FindActive(NpcKey npcKey) const {
        const auto active = std::ranges::find(_activeReactions, IdentityOf<Widget>(npcKey), &ActiveReaction::Identity);
        return active == _activeReactions.end() ? nullptr : dynamic_cast<Widget*>(active->Widget.Lock().get());
    }

    // Plays the oldest reaction of the queue, unless one is playing.
    void ReleaseNext();
    // Keeps the widgets over their characters, and takes back those that don't end by themselves.
    void Advance(float seconds);
    // Empties the queue, and ends the reactions that aren't spared.
    void Clear(IScreenVectaPanelProvider::WidgetTest isSpared = nullptr);

private:
    using ReactionIdentity = std::pair<NpcKey, std::string_view>;  // the character, and the name of the widget's type

    struct Request {
        ReactionIdentity Identity;
        IScreenVectaPanelProvider::WidgetTest IsOfType;
        std::function<void(IVectaReaction&)> Configure;
        Completion<> Ended;
    };
    struct ActiveReaction {
        ReactionIdentity Identity;
        Ref<IVectaReaction> Widget;
        float RemainingSeconds;
        Subscription HiddenHandler;
        Completion<> Ended;
    };

    template <class Widget>
    static ReactionIdentity IdentityOf(NpcKey npcKey) {
        return {npcKey, ShortTypeName<Widget>()};
    }
    template <class Widget>
    static Request RequestFor(NpcKey npcKey, std::function<void(Widget&)> configure) {
        return {IdentityOf<Widget>(npcKey),
                [](IVectaPanelWidget& widget) { return dynamic_cast<Widget*>(&widget) != nullptr; },
                [configure = std::move(configure)](IVectaReaction& widget) {
                    if (configure) configure(dynamic_cast<Widget&>(widget));
                },
                {}};
    }

    Task<> Queue(Request request);
    void Play(Request request, bool skipLeadIn);
    IVectaReaction* Activate(Request& request);
    void Place(IVectaReaction& widget, NpcKey npcKey) const;
    void ReclaimIf(const std::function<bool(const ActiveReaction&)>& isOver);

    const INpcManager& _npcs;
    const ICameraController& _camera;
    IScreenVectaPanelProvider& _panel;
    std::vector<ActiveReaction> _activeReactions;
    std::deque<Request> _pendingReactions;
};
