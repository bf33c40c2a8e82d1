/*
 * Moves a time forward once a frame, lets the tracks' mixers act on it and sends the markers that
 * it passes. Play starts Run, which calls Evaluate and then SendSignals in each frame. Evaluate
 * builds the graph if there is none, and Stop cancels the run, tears the graph down and rewinds.
 * Mixers and receivers may cause a Stop in the middle of this, so the graph and the run are
 * checked again after each has been called.
 */
#include "Timeline/TimelineDirector.h"

#include "Runtime/Engine.h"
#include "Tasks/Finally.h"

#include <algorithm>
#include <cmath>

namespace {

ClipInput InputAt(const TimelineClip& clip, double time) {
    const double local = time - clip.Start;
    // The end is exclusive: a clip from 1 to 2 has weight at 1 but not at 2. The test for 0 gives
    // a clip without duration its one moment.
    const bool isWithin = local == 0 || (local > 0 && local < clip.Duration);
    return {isWithin ? 1.0f : 0.0f, std::clamp(local, 0.0, clip.Duration), clip.Duration};
}

}  // namespace

std::vector<TimelineTrack*> TimelineDirector::Tracks() const {
    std::vector<TimelineTrack*> tracks;
    for (const auto& component : Object().Components())
        if (auto* track = dynamic_cast<TimelineTrack*>(component.get())) tracks.push_back(track);
    return tracks;
}

double TimelineDirector::Duration() const {
    double duration = 0;
    for (const auto* track : Tracks())
        for (const auto& clip : track->Clips()) duration = std::max(duration, clip.Start + clip.Duration);
    for (const auto& marker : _markers) duration = std::max(duration, marker.Time);
    return duration;
}

void TimelineDirector::RebuildGraph() {
    TearDownGraph();
    auto graph = std::make_shared<Graph>();
    for (auto* track : Tracks()) graph->push_back({track, track->CreateMixer(), track->Clips(), {}});
    _graph = std::move(graph);
}

void TimelineDirector::TearDownGraph() {
    // Taken out first, so a mixer whose teardown leads back here finds no graph and nothing is
    // torn down twice.
    const auto graph = std::exchange(_graph, nullptr);
    if (!graph) return;
    // True only during ProcessFrame, for outputs bound to the same object as the one being
    // processed. Their teardown would undo the change that caused the stop.
    const auto isSwitchingOff = [this](const Output& output) {
        return _processed && output.Track && output.Track->Binding() == _processed->Track->Binding();
    };
    for (const auto& output : *graph)
        if (TrackMixer& mixer = *output.Mixer; !isSwitchingOff(output))
            Guarded([&] { mixer.OnTeardown(); }, "The teardown of", typeid(mixer));
}

void TimelineDirector::Evaluate() {
    if (!_graph) RebuildGraph();
    const auto graph = _graph;  // a track may switch the director off, which tears the graph down
    const Finally done([this] { _processed = nullptr; });
    for (auto& output : *graph) {
        // The local pointer keeps the outputs alive, but once the graph was torn down or rebuilt,
        // the remaining ones must not run.
        if (graph != _graph) return;
        output.Inputs.clear();
        for (const auto& clip : output.Clips) output.Inputs.push_back(InputAt(clip, _time));
        if (!output.Track) continue;
        _processed = &output;
        output.Mixer->ProcessFrame(output.Inputs, output.Track->Binding().Lock().get());
    }
}

void TimelineDirector::Play() {
    if (_isPlaying || !IsActive()) return;
    _isPlaying = true;
    _run = CancelSource();
    Run(_run).Forget();
}

void TimelineDirector::Stop() {
    _run.Cancel();
    TearDownGraph();
    _time = 0;
    // Raised last, when the time is already 0 and the director can be played again. A stop while
    // resting raises nothing.
    if (std::exchange(_isPlaying, false)) Stopped.Raise();
}

Task<> TimelineDirector::PlayAsync(CancelToken token) {
    if (_isPlaying) {
        // Stop rewinds, so the time is kept and put back for the new run.
        const double start = _time;
        Stop();
        _time = start;
    }
    Completion<> stopped;
    const Lifetime waiting(*this);
    Stopped.Subscribe(waiting, [&stopped] { stopped.Complete(); });
    Play();
    // Not inside Stop, which may be a part of the scene's destruction.
    if (_isPlaying) co_await stopped.Result().Later(token);
}

Task<> TimelineDirector::Run(CancelToken run) {
    const Clocks& clocks = GetEngine().Get<Clocks>();
    const double duration = Duration();
    const Finally end([&] {
        // A cancelled run was ended by Stop already, and a new one may be under way that mustn't
        // be stopped here.
        if (!run.IsCancelled()) Stop();
    });
    double signalledUpTo = std::nextafter(_time, -1.0);  // so that a marker at the very start counts
    Evaluate();
    // Runs at least once, so a marker at 0 is sent even if the duration is 0.
    do {
        co_await NextFrame(run, Phase::Animation);
        _time = std::min(_time + clocks.Delta(), duration);
        Evaluate();
        // Each span begins where the last ended, exclusively: with frames at 1.4 and 1.6, a marker
        // at 1.5 is sent once.
        SendSignals(std::exchange(signalledUpTo, _time), run);
        if (run.IsCancelled()) co_return;
    } while (_time < duration);
}

void TimelineDirector::SendSignals(double after, const CancelToken& run) {
    // Markers go out in list order, not by time. The run is checked for each, since a receiver may
    // stop it.
    for (const auto& marker : _markers)
        if (marker.Time > after && marker.Time <= _time && !run.IsCancelled())
            (_receiver ? *_receiver : Object()).SendMessage(marker.Signal, "");
}
