#pragma once
#include "AnimSequencer/Abstraction/ISequence.h"
#include "AnimSequencer/Sequencer/AnimSequencerStep.h"
#include "AnimSequencer/Sequencer/ObjectActionMap.h"
#include "AnimSequencer/Sequencer/UIAnimSequencerSettings.h"
#include "Messaging/BoundMethod.h"
#include "Scene/IFileReadListener.h"

#include <optional>

class SequencerSubscriptionToken;

// Compiles a list of timed steps into one sequence and plays it, by default whenever it is enabled.
//
//   {"type": "FlowMotion", "steps": [
//       {"target": "Card", "duration": 0.4,
//        "actions": [{"type": "Scale", "from": [0, 0, 1], "to": [1, 1, 1], "ease": "OutBack"}]},
//       {"target": "Card/Title", "flow": "Join", "delay": 0.2, "duration": 0.2,
//        "actions": [{"type": "Alpha", "from": 0, "to": 1}]}]}
//
// Caching records how the targets originally were. Creating compiles the sequence, which is then replayed without compiling
// again.
class AnimSequencer : public Component, public IFileReadListener {
public:
    enum class SequenceEventActions { PlayFromStart, PlayFromEnd, PlayForward, PlayBackwards };
    struct EventData {
        Ref<AnimSequencer> Sequencer;
        const AnimSequencerStep* Step = nullptr;  // lives as long as the sequencer
        float Time = 0;
    };
    using DataCallback = BoundMethod<void(const EventData&)>;

    UIAnimSequencerSettings Settings;
    std::vector<std::optional<FlowMotionStep>> Steps;  // after changing them: Clean(), or Cache(true) and Create()

    void Cache(bool force);
    void Create(bool invokeReset);
    void Prepare() { _preparationMap.InvokeActions(); }  // shows the starting pose
    void RestoreToOriginalState();
    void Clean();  // restores the targets and forgets the cache and the sequence

    void PlayFromStart(float timeScale = 1);
    void PlayFromEnd(float timeScale = 1);
    void PlayForward(float timeScale = 1);
    void PlayBackwards(float timeScale = 1);
    void TriggerFromEvent(SequenceEventActions eventAction, float speed = 1);
    // Ends when the sequence no longer plays.
    Task<> PlayRoutine(SequenceEventActions eventAction, float speed, CancelToken token);
    void Pause();
    void Rewind(bool includeDelay);
    // Jumps to the end and fires the callbacks on the way.
    void Skip(bool waitForEndOfLoop = false);
    // Poses the targets and fires nothing.
    void SetPosition(float seconds);
    std::shared_ptr<ITweener> DOPosition(float position, float duration);

    bool IsCached() const { return _isCached; }
    bool IsCreated() const { return _sequence != nullptr; }
    bool IsSkipped() const { return _isSkipped; }
    bool IsPlaying() const {
        return _sequence && _sequence->IsPlaying() && (_sequence->IsBackwards() || !_sequence->IsComplete());
    }
    bool IsPlayingForwards() const { return IsPlaying() && !_sequence->IsBackwards(); }
    bool IsPlayingBackwards() const { return IsPlaying() && _sequence->IsBackwards(); }
    // Whether it stands at its end, or at its start.
    bool HasArrived(bool atEnd) const;
    ISequence* Sequence() const { return _sequence.get(); }
    void SetSequence(std::shared_ptr<ISequence> sequence);  // ends the one before

    float Time() const { return _sequence ? _sequence->FullPosition() : 0; }
    float Duration() const { return _duration; }  // with the delay and all loops; an endless sequence counts ten
    float DurationOneLoop() const { return _durationOneLoop; }
    void SetDuration(float seconds) { _duration = seconds; }
    void SetDurationOneLoop(float seconds) { _durationOneLoop = seconds; }
    // Parts of those durations. At the very end they are 0 again.
    float Progress() const { return ProgressOver(_duration); }
    float ProgressOneLoop() const { return ProgressOver(_durationOneLoop); }

    // Enabled sequencers can be played by their tag, from anywhere in the process: at once, or one after the other.
    static void Subscribe(AnimSequencer& sequencer);
    static void Unsubscribe(AnimSequencer& sequencer);
    static void TriggerEvent(const std::string& eventTag, SequenceEventActions eventAction);
    static void TriggerEventWithInterval(const std::string& eventTag, float interval, SequenceEventActions eventAction);
    static void TriggerEventOverDuration(const std::string& eventTag, float duration, SequenceEventActions eventAction);

    // The same for plain callbacks.
    static SequencerSubscriptionToken Subscribe(const std::string& eventTag, const DataCallback& eventAction);
    static void Unsubscribe(const std::string& eventTag, const DataCallback& eventAction);
    static void TriggerEvent(const std::string& eventTag, const EventData& data);
    static void TriggerEventWithInterval(const std::string& eventTag, float interval, const EventData& data);
    static void TriggerEventOverDuration(const std::string& eventTag, float duration, const EventData& data);
    static std::shared_ptr<ITween> OnTimer(const Living& owner, float duration, std::function<void()> action);

    // For editing tools.
    struct GroupNaming {
        int Index = 0;
        std::string Naming;
    };
    static inline float EditorUpdateDelta = 0.01f;  // seconds that a preview moves in each frame
    virtual bool IsTimelineImplemented() const { return false; }
    void EstimateDurations();  // without compiling
    Task<> PlayInEditor(SequenceEventActions eventAction, float speed, CancelToken token);
    void MigrateToSerializedReference();
    void SetGroupName(int groupIndex, const std::optional<std::string>& groupName);
    std::string GetGroupName(int groupIndex) const;
    int NextGroupIndex() const { return _nextGroupIndex; }
    void IncrementGroupIndex() { ++_nextGroupIndex; }
    const std::string& CustomCurveStore() const { return _customCurveStore; }
    void SetCustomCurveStore(std::string name) { _customCurveStore = std::move(name); }

    void OnFileRead() override { EstimateDurations(); }

protected:
    void OnCreated() override { RunTriggers(UIAnimSequencerSettings::ActivationTriggers::OnCreate); }
    void OnStarted() override { RunTriggers(UIAnimSequencerSettings::ActivationTriggers::OnStart); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    template <class Visit>
    void EachStep(Visit visit) {
        for (auto& step : Steps)
            if (step) visit(*step);
    }
    void RunTriggers(UIAnimSequencerSettings::ActivationTriggers moment);
    void AfterLayout(const Lifetime& owner, std::function<void()> action);
    Task<> CallDelayed(int frames, std::function<void()> action, CancelToken token);
    void DoCache();
    float LayOutSteps();
    void SetDurations(float oneLoop);
    float ProgressOver(float seconds) const;
    void DropSequence();
    void ActivateOnBegin();
    ISequence& BeginPlay(float timeScale);
    void OnTriggered(SequenceEventActions eventAction) { TriggerFromEvent(eventAction); }
    void SkipNow();
    Task<> SkipAtEndOfLoop(CancelToken token);

    float _duration = 0, _durationOneLoop = 0;
    int _nextGroupIndex = 1;
    std::vector<GroupNaming> _groupNaming;
    std::string _customCurveStore;

    std::shared_ptr<ISequence> _sequence;
    ObjectActionMap _resetMap, _preparationMap;
    Subscription _deactivation;
    Lifetime _delayedCaching{*this}, _delayedSkip{*this};
    bool _isCached = false, _isSkipped = false, _isActivating = false;

    using Self = AnimSequencer;

public:
    using Serialised = Members<Self, &Self::Settings, &Self::Steps, &Self::_duration, &Self::_durationOneLoop,
                               &Self::_nextGroupIndex, &Self::_groupNaming, &Self::_customCurveStore>;
};

// The sequencer that scenes use.
class FlowMotion final : public AnimSequencer {
public:
    bool IsTimelineImplemented() const override { return true; }
};
