#pragma once
#include "Messaging/Event.h"
#include "Tasks/Task.h"
#include "Timeline/TimelineTrack.h"

// Plays an authored sequence in scaled game time: the tracks on its object, and its own markers. Costs nothing while it rests.
//
//   {"type": "TimelineDirector", "receiver": "..", "markers": [{"time": 1.5, "signal": "OnLanded"}]},
//   {"type": "AnimationTrack", "binding": "Crate", "clips": [{"start": 1, "clip": {"length": 0.5, "tracks": […]}}]},
//   {"type": "ActivationTrack", "binding": "Dust", "clips": [{"start": 1.5, "duration": 1}]}
//
// Its graph, one mixer for each track, is built on first need and torn down when it stops. It stops too when one of its tracks
// switches off its own object, which then stays off.
class TimelineDirector final : public Component {
public:
    // Reaches the components of the receiver as a scene message when playing passes its time.
    struct Marker {
        double Time = 0;
        std::string Signal;
    };

    // Up to the end of the last clip, or to the last marker.
    double Duration() const;
    double Time() const { return _time; }
    void SetTime(double seconds) { _time = seconds; }
    // Poses everything as it is at the present time, without signals.
    void Evaluate();

    // From the present time; does nothing while it plays or is inactive.
    void Play();
    // Tears the graph down and rewinds.
    void Stop();
    bool IsPlaying() const { return _isPlaying; }
    Event<> Stopped;  // playing has ended, by itself or not
    // Plays from the present time, and ends when it has stopped. Cancelling ends only the wait. A run that is still under way is
    // stopped first: this one sends all of its own signals.
    Task<> PlayAsync(CancelToken token);

    // The first track of that kind, or null.
    template <std::derived_from<TimelineTrack> T>
    T* FindTrack() const {
        return Object().Find<T>();
    }
    void RebuildGraph();

protected:
    void OnDisabled() override { Stop(); }

private:
    struct Output {
        Ref<TimelineTrack> Track;
        std::unique_ptr<TrackMixer> Mixer;
        std::vector<TimelineClip> Clips;
        std::vector<ClipInput> Inputs;
    };

    using Graph = std::vector<Output>;

    std::vector<TimelineTrack*> Tracks() const;
    void TearDownGraph();
    Task<> Run(CancelToken run);
    void SendSignals(double after, const CancelToken& run);

    std::vector<Marker> _markers;
    Ref<SceneObject> _receiver;  // its own object otherwise

    std::shared_ptr<Graph> _graph;
    const Output* _processed = nullptr;  // if it switches the director off, the object that it acts on stays as it is
    double _time = 0;
    bool _isPlaying = false;
    CancelSource _run;

public:
    using Serialised = Members<TimelineDirector, &TimelineDirector::_markers, &TimelineDirector::_receiver>;
};
