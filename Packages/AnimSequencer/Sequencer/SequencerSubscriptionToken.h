#pragma once
#include "AnimSequencer/Sequencer/AnimSequencer.h"

// Undoes one subscription to the sequencers' data events. An empty token undoes nothing.
class SequencerSubscriptionToken {
public:
    SequencerSubscriptionToken() = default;
    SequencerSubscriptionToken(std::string tag, AnimSequencer::DataCallback action)
        : _eventTag(std::move(tag)), _eventAction(std::move(action)) {}

    void Unsubscribe() const {
        if (_eventAction) AnimSequencer::Unsubscribe(_eventTag, *_eventAction);
    }

    // Tokens can be listed under an owner, and unsubscribed together.
    void Register(const Living& reference) const;
    static void Unregister(const Living& reference);

private:
    std::string _eventTag;
    std::optional<AnimSequencer::DataCallback> _eventAction;
};

// Unsubscribes the tokens that are listed under its object.
class UnregisterSequencerSubscriptionTokenOnDestroy final : public Component {
protected:
    void OnDestroyed() override { SequencerSubscriptionToken::Unregister(Object()); }
};
