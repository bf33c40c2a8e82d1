#include "Timeline/TimelineDirector.h"

#include "Runtime/Engine.h"

#include <algorithm>
#include <cmath>

namespace {

ClipInput InputAt(const TimelineClip& clip, double time) {
    const double local = time - clip.Start;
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
    for (auto* track : Tracks()) _graph.push_back({track, track->CreateMixer(), track->Clips(), {}});
}

void TimelineDirector::TearDownGraph() {
    for (const auto& output : std::exchange(_graph, {})) output.Mixer->OnTeardown();
}

void TimelineDirector::Evaluate() {
    if (_graph.empty()) RebuildGraph();
    for (auto& output : _graph) {
        output.Inputs.clear();
        for (const auto& clip : output.Clips) output.Inputs.push_back(InputAt(clip, _time));
        if (output.Track) output.Mixer->ProcessFrame(output.Inputs, output.Track->Binding().Lock().get());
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
    if (std::exchange(_isPlaying, false)) Stopped.Raise();
}

Task<> TimelineDirector::PlayAsync(CancelToken token) {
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
    double signalledUpTo = std::nextafter(_time, -1.0);  // so that a marker at the very start counts
    Evaluate();
    do {
        co_await NextFrame(run, Phase::Animation);
        _time = std::min(_time + clocks.Delta(), duration);
        Evaluate();
        SendSignals(std::exchange(signalledUpTo, _time), run);
        if (run.IsCancelled()) co_return;
    } while (_time < duration);
    Stop();
}

void TimelineDirector::SendSignals(double after, const CancelToken& run) {
    for (const auto& marker : _markers)
        if (marker.Time > after && marker.Time <= _time && !run.IsCancelled())
            (_receiver ? *_receiver : Object()).SendMessage(marker.Signal, "");
}
