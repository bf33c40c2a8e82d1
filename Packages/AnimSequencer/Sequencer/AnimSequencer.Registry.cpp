/*
 * Passes events to listeners by tag. Sequencers listen under the tag in their settings and get an
 * action to run; other listeners get data, and a SequencerSubscriptionToken remembers such a
 * subscription. A trigger reaches the living callbacks under a tag at once, at an interval or
 * spread over a duration, the last two with timers from OnTimer. The maps are shared by all
 * sequencers, and one Unregister cancels the tokens registered under an object.
 */
#include "AnimSequencer/Sequencer/AnimSequencer.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "AnimSequencer/Sequencer/SequencerSubscriptionToken.h"

#include <algorithm>

namespace {

// Callbacks by tag, in the order of subscription. Triggers walk a copy, so a callback may subscribe and unsubscribe.
template <class Argument>
class TaggedCallbacks {
public:
    using Callback = BoundMethod<void(Argument)>;

    // Adding the same callback twice means two calls, and Remove takes back only the first match.
    // An empty tag is ignored.
    void Add(const std::string& tag, const Callback& callback) {
        if (!tag.empty()) _byTag[tag].push_back(callback);
    }
    void Remove(const std::string& tag, const Callback& callback) {
        const auto entry = _byTag.find(tag);
        if (entry == _byTag.end()) return;
        if (const auto found = std::ranges::find(entry->second, callback); found != entry->second.end())
            entry->second.erase(found);
    }

    void Trigger(const std::string& tag, Argument argument) const {
        // Each callback is checked right before its call, as an earlier one may have destroyed its
        // owner. One that is unsubscribed during the walk is still called this time.
        for (const Callback& callback : Under(tag))
            if (callback.IsAlive()) callback(argument);
    }
    void TriggerWithInterval(const std::string& tag, float interval, Argument argument) const {
        // An interval of 0.2 gives the delays 0, 0.2 and 0.4, and a dead callback takes up no
        // place. The lambda holds its own copy of the argument, as the caller's data may be gone
        // when the timer fires.
        for (float place = 0; const Callback& callback : Under(tag))
            if (callback.IsAlive())
                AnimSequencer::OnTimer(*callback.Owner(), interval * place++, [callback, argument] { callback(argument); });
    }
    void TriggerOverDuration(const std::string& tag, float duration, Argument argument) const {
        // Four callbacks over 1 second get the delays 0, 0.25, 0.5 and 0.75. Without callbacks
        // there is nothing to divide by.
        if (const auto count = Under(tag).size()) TriggerWithInterval(tag, duration / float(count), argument);
    }

private:
    std::vector<Callback> Under(const std::string& tag) const {
        const auto entry = _byTag.find(tag);
        return entry == _byTag.end() ? std::vector<Callback>() : entry->second;
    }

    std::map<std::string, std::vector<Callback>> _byTag;
};

using PlayCallback = BoundMethod<void(AnimSequencer::SequenceEventActions)>;

TaggedCallbacks<AnimSequencer::SequenceEventActions> sequenceEventMap;
TaggedCallbacks<const AnimSequencer::EventData&> internalEventMap;
// The key is an address, so Unregister has to run before the object goes, or a new object there
// would inherit its tokens.
std::map<const Living*, std::vector<SequencerSubscriptionToken>> eventTokens;

}  // namespace

void AnimSequencer::Subscribe(AnimSequencer& sequencer) {
    // Subscribe and Unsubscribe both read the tag from the settings, so it must not change between
    // them.
    sequenceEventMap.Add(sequencer.Settings.EventTag, PlayCallback::Of<&AnimSequencer::OnTriggered>(sequencer));
}

void AnimSequencer::Unsubscribe(AnimSequencer& sequencer) {
    sequenceEventMap.Remove(sequencer.Settings.EventTag, PlayCallback::Of<&AnimSequencer::OnTriggered>(sequencer));
}

void AnimSequencer::TriggerEvent(const std::string& eventTag, SequenceEventActions eventAction) {
    sequenceEventMap.Trigger(eventTag, eventAction);
}

void AnimSequencer::TriggerEventWithInterval(const std::string& eventTag, float interval, SequenceEventActions eventAction) {
    sequenceEventMap.TriggerWithInterval(eventTag, interval, eventAction);
}

void AnimSequencer::TriggerEventOverDuration(const std::string& eventTag, float duration, SequenceEventActions eventAction) {
    sequenceEventMap.TriggerOverDuration(eventTag, duration, eventAction);
}

SequencerSubscriptionToken AnimSequencer::Subscribe(const std::string& eventTag, const DataCallback& eventAction) {
    // A refused subscription gives an empty token.
    if (eventTag.empty() || !eventAction.IsAlive()) return {};
    internalEventMap.Add(eventTag, eventAction);
    return {eventTag, eventAction};
}

void AnimSequencer::Unsubscribe(const std::string& eventTag, const DataCallback& eventAction) {
    internalEventMap.Remove(eventTag, eventAction);
}

void AnimSequencer::TriggerEvent(const std::string& eventTag, const EventData& data) { internalEventMap.Trigger(eventTag, data); }

void AnimSequencer::TriggerEventWithInterval(const std::string& eventTag, float interval, const EventData& data) {
    internalEventMap.TriggerWithInterval(eventTag, interval, data);
}

void AnimSequencer::TriggerEventOverDuration(const std::string& eventTag, float duration, const EventData& data) {
    internalEventMap.TriggerOverDuration(eventTag, duration, data);
}

std::shared_ptr<ITween> AnimSequencer::OnTimer(const Living& owner, float duration, std::function<void()> action) {
    // An empty function starts no timer and gives null.
    return action ? TweenFactoryProvider::Instance().Factory().DelayedCall(owner, duration, std::move(action)) : nullptr;
}

void SequencerSubscriptionToken::Register(const Living& reference) const { eventTokens[&reference].push_back(*this); }

void SequencerSubscriptionToken::Unregister(const Living& reference) {
    // The entry leaves the map before the walk, so unsubscribing can't disturb the list and a
    // second call finds nothing.
    const auto entry = eventTokens.extract(&reference);
    if (!entry) return;
    for (const auto& token : entry.mapped()) token.Unsubscribe();
}
