#pragma once
#include "Messaging/MessageChannel.h"
#include "PlayerState/PlayerStateSnapshot.h"

enum class PlayerStatePhase { Unloaded, Loading, Loaded, Error };

struct PlayerStateStatus {
    PlayerStatePhase Phase = PlayerStatePhase::Unloaded;
    std::string ErrorMessage;

    bool operator==(const PlayerStateStatus&) const = default;
};

// The learner's state as it was last loaded. The streams hand a new subscriber their latest value first.
class IPlayerStateReader {
public:
    virtual ~IPlayerStateReader() = default;

    virtual const PlayerStateSnapshot* Current() const = 0;  // nothing before the first load
    virtual const PlayerStateStatus& Status() const = 0;
    virtual ISubscriber<PlayerStateStatus>& OnStatusChanged() = 0;
    virtual ISubscriber<PlayerStateSnapshot>& OnStateChanged() = 0;
    virtual ISubscriber<ProfileState>& OnProfileChanged() = 0;
    virtual ISubscriber<LearnerState>& OnLearnerStateChanged() = 0;
    virtual ISubscriber<LanguageCourseProgression>& OnCourseProgressionChanged() = 0;
};
