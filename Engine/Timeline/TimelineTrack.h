// What a kind of track is made of: clips that say when, and a mixer that acts on them.
#pragma once
#include "Records/Members.h"
#include "Scene/SceneObject.h"

#include <span>

// A stretch of a track, in seconds.
struct TimelineClip {
    double Start = 0, Duration = 0;
};

// One clip at the director's present time.
struct ClipInput {
    float Weight = 0;      // 1 while the time is within the clip, else 0
    double LocalTime = 0;  // 0 before the clip, and its duration after it
    double Duration = 0;
};

// The part of a track that runs. It lives from the moment when the director builds its graph until that is torn down.
class TrackMixer {
public:
    virtual ~TrackMixer() = default;
    // One input for each of the track's clips, in their order. `bound` is null while the track is bound to nothing.
    virtual void ProcessFrame(std::span<const ClipInput> inputs, SceneObject* bound) = 0;
    virtual void OnTeardown() {}
};

// Base of the tracks that a TimelineDirector on the same object plays.
class TimelineTrack : public Component {
public:
    virtual std::vector<TimelineClip> Clips() const = 0;
    virtual std::unique_ptr<TrackMixer> CreateMixer() const = 0;

    // The object that it acts on. A mixer may keep what it found there: rebuild the graph after a change.
    const Ref<SceneObject>& Binding() const { return _binding; }
    void Bind(Ref<SceneObject> object) { _binding = std::move(object); }

private:
    Ref<SceneObject> _binding;

public:
    using Serialised = Members<TimelineTrack, &TimelineTrack::_binding>;
};
