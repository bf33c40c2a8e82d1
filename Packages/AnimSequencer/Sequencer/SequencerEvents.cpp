/*
 * Keeps two process-wide tables of callbacks by tag, one that plays sequencers and one that passes
 * data to plain listeners, and runs what stands under a tag at once or spread over time by timers.
 * A subscription to data returns a token that can undo it. Tokens may be listed under an owner in
 * a third table, from which Unregister takes and undoes them together.
 */
#include "AnimSequencer/Sequencer/SequencerEvents.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "AnimSequencer/Sequencer/SequencerSubscriptionToken.h"
#include "Tasks/Guarded.h"

#include <algorithm>
#include <map>

namespace {

// Callbacks by tag, in the order of subscription. Triggers walk a copy, so a callback may subscribe and unsubscribe.
template <class Argument>
class TaggedCallbacks {
public:
    using Callback = BoundMethod<void(Argument)>;

    // The same callback can stand under a tag twice. It then runs twice, and Remove takes away one
    // of the two.
    void Add(const std::string& tag, const Callback& callback) {
        if (!tag.empty()) _byTag[tag].push_back(callback);
    }
    void Remove(const std::string& tag, const Callback& callback) {
        if (const auto entry = _byTag.find(tag); entry != _byTag.end()) RemoveFrom(entry->second, callback);
    }
    void RemoveEverywhere(const Callback& callback) {
        for (auto& [tag, callbacks] : _byTag) RemoveFrom(callbacks, callback);
    }

    // A callback that an earlier one unsubscribes during the walk still gets this call, as long as
    // its owner lives.
    void Trigger(const std::string& tag, Argument argument) const {
        for (const Callback& callback : Under(tag))
            if (callback.IsAlive()) Guarded([&] { callback(argument); }, "A listener to the tag " + tag);
    }
    // Three live callbacks at an interval of 0.2 run after 0, 0.2 and 0.4 seconds. Dead ones take
    // no place in the row. The timers hold copies of the callback and the argument, so event data
    // may go away once this returns.
    void TriggerWithInterval(const std::string& tag, float interval, Argument argument) const {
        for (float place = 0; const Callback& callback : Under(tag))
            if (callback.IsAlive())
                SequencerEvents::OnTimer(*callback.Owner(), interval * place++, [callback, argument] { callback(argument); });
    }
    // Four callbacks over 0.5 seconds are 0.125 apart, so the last starts at 0.375 and not at the
    // end. The count guards the division when the tag has no callbacks.
    void TriggerOverDuration(const std::string& tag, float duration, Argument argument) const {
        if (const auto count = Under(tag).size()) TriggerWithInterval(tag, duration / float(count), argument);
    }

private:
    static void RemoveFrom(std::vector<Callback>& callbacks, const Callback& callback) {
        if (const auto found = std::ranges::find(callbacks, callback); found != callbacks.end()) callbacks.erase(found);
    }
    std::vector<Callback> Under(const std::string& tag) const {
        const auto entry = _byTag.find(tag);
        return entry == _byTag.end() ? std::vector<Callback>() : entry->second;
    }

    std::map<std::string, std::vector<Callback>> _byTag;
};

TaggedCallbacks<SequencerEvents::Plays> sequenceEventMap;
TaggedCallbacks<const SequencerEvents::EventData&> internalEventMap;
// Ordered by ownership, so a key keeps its place in the map after its object has expired.
std::map<std::weak_ptr<Life>, std::vector<SequencerSubscriptionToken>, std::owner_less<>> eventTokens;

// Removal looks for an equal callback, so subscribing and unsubscribing must both build it here.
// The typed pointer picks the overload that plays at normal speed.
auto PlayOf(AnimSequencer& sequencer) {
    constexpr void (AnimSequencer::*Play)(SequencerEvents::Plays) = &AnimSequencer::TriggerFromEvent;
    return BoundMethod<void(SequencerEvents::Plays)>::Of<Play>(sequencer);
}

}  // namespace

void SequencerEvents::Subscribe(AnimSequencer& sequencer) {
    sequenceEventMap.Add(sequencer.Settings.EventTag, PlayOf(sequencer));
}

// Its tag may have changed since.
void SequencerEvents::Unsubscribe(AnimSequencer& sequencer) { sequenceEventMap.RemoveEverywhere(PlayOf(sequencer)); }

void SequencerEvents::TriggerEvent(const std::string& eventTag, Plays eventAction) {
    sequenceEventMap.Trigger(eventTag, eventAction);
}

void SequencerEvents::TriggerEventWithInterval(const std::string& eventTag, float interval, Plays eventAction) {
    sequenceEventMap.TriggerWithInterval(eventTag, interval, eventAction);
}

void SequencerEvents::TriggerEventOverDuration(const std::string& eventTag, float duration, Plays eventAction) {
    sequenceEventMap.TriggerOverDuration(eventTag, duration, eventAction);
}

// Dropping the token does not unsubscribe. Keep it or register it with an owner if the
// subscription is to be undone through it.
SequencerSubscriptionToken SequencerEvents::Subscribe(const std::string& eventTag, const DataCallback& eventAction) {
    if (eventTag.empty() || !eventAction.IsAlive()) return {};
    internalEventMap.Add(eventTag, eventAction);
    return {eventTag, eventAction};
}

void SequencerEvents::Unsubscribe(const std::string& eventTag, const DataCallback& eventAction) {
    internalEventMap.Remove(eventTag, eventAction);
}

void SequencerEvents::TriggerEvent(const std::string& eventTag, const EventData& data) {
    internalEventMap.Trigger(eventTag, data);
}

void SequencerEvents::TriggerEventWithInterval(const std::string& eventTag, float interval, const EventData& data) {
    internalEventMap.TriggerWithInterval(eventTag, interval, data);
}

void SequencerEvents::TriggerEventOverDuration(const std::string& eventTag, float duration, const EventData& data) {
    internalEventMap.TriggerOverDuration(eventTag, duration, data);
}

std::shared_ptr<ITween> SequencerEvents::OnTimer(const Living& owner, float duration, std::function<void()> action) {
    return action ? TweenFactoryProvider::Instance().Factory().DelayedCall(owner, duration, std::move(action)) : nullptr;
}

void SequencerSubscriptionToken::Register(const Living& reference) const { eventTokens[reference.GetLife()].push_back(*this); }

void SequencerSubscriptionToken::Unregister(const Living& reference) {
    // The entry leaves the table before its tokens are undone, so a second call for the same owner
    // finds nothing.
    const auto entry = eventTokens.extract(reference.GetLife());
    if (!entry) return;
    for (const auto& token : entry.mapped()) token.Unsubscribe();
}
