#pragma once
#include "AnimSequencer/Sequencer/AnimSequencer.h"
#include "Messaging/BoundMethod.h"

class SequencerSubscriptionToken;

// Plays the enabled sequencers with a tag from anywhere in the process: all at once, or one after the other.
//
//   SequencerEvents::TriggerEventOverDuration("stars", 0.5f, AnimSequencer::SequenceEventActions::PlayFromStart);
//
// Plain callbacks can be subscribed under a tag too, and get the data that is sent to it.
struct SequencerEvents {
    using Plays = AnimSequencer::SequenceEventActions;
    struct EventData {
        Ref<AnimSequencer> Sequencer;
        std::shared_ptr<const AnimSequencerStep> Step;
        float Time = 0;
    };
    using DataCallback = BoundMethod<void(const EventData&)>;

    // Sequencers do this themselves, whenever they are enabled and disabled.
    static void Subscribe(AnimSequencer& sequencer);
    static void Unsubscribe(AnimSequencer& sequencer);
    static void TriggerEvent(const std::string& eventTag, Plays eventAction);
    static void TriggerEventWithInterval(const std::string& eventTag, float interval, Plays eventAction);
    static void TriggerEventOverDuration(const std::string& eventTag, float duration, Plays eventAction);

    static SequencerSubscriptionToken Subscribe(const std::string& eventTag, const DataCallback& eventAction);
    static void Unsubscribe(const std::string& eventTag, const DataCallback& eventAction);
    static void TriggerEvent(const std::string& eventTag, const EventData& data);
    static void TriggerEventWithInterval(const std::string& eventTag, float interval, const EventData& data);
    static void TriggerEventOverDuration(const std::string& eventTag, float duration, const EventData& data);

    static std::shared_ptr<ITween> OnTimer(const Living& owner, float duration, std::function<void()> action);
};
