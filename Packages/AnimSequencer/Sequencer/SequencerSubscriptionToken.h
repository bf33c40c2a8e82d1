#pragma once
#include "AnimSequencer/Sequencer/SequencerEvents.h"

// Undoes one subscription to the sequencers' data events. An empty token undoes nothing.
class SequencerSubscriptionToken {
public:
    SequencerSubscriptionToken() = default;
    SequencerSubscriptionToken(std::string tag, SequencerEvents::DataCallback action)
        : _eventTag(std::move(tag)), _eventAction(std::move(action)) {}

    void Unsubscribe() const {
        if (_eventAction) SequencerEvents::Unsubscribe(_eventTag, *_eventAction);
    }

    // Tokens can be listed under an owner, and unsubscribed together.
    void Register(const Living& reference) const;
    static void Unregister(const Living& reference);

private:
    std::string _eventTag;
    std::optional<SequencerEvents::DataCallback> _eventAction;
};

// Unsubscribes the tokens that are listed under its object.
class UnregisterSequencerSubscriptionTokenOnDestroy final : public Component {
protected:
    void OnDestroyed() override { SequencerSubscriptionToken::Unregister(Object()); }
};
