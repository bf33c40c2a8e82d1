/*
 * Switches a plot between locked and unlocked and plays the passage between them. PlayBuildInAsync
 * restores the locked state, runs the sinking of the dressing and the tile wave side by side, and
 * returns after the building delay while they go on. _buildIn marks the current run: whoever
 * clears or replaces it decides the final state, and a run that still finds itself there settles
 * the plot as unlocked.
 */
#include "Unlocks/Buildings/BuildingPlot.h"

#include "Loop/Waits.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"
#include "Unlocks/Buildings/PlinthTileReveal.h"
#include "Unlocks/Buildings/RevealSteps.h"

#include <algorithm>

void BuildingPlot::SetUnlocked(bool isUnlocked) {
    if (_buildIn && isUnlocked) return;
    CancelBuildIn();
    ApplyRestState(isUnlocked);
}

Task<> BuildingPlot::PlayBuildInAsync(CancelToken token) {
    // Cancels an earlier build-in and puts the dressing back at rest, so the new one starts from
    // the full locked stage.
    SetUnlocked(false);
    _buildIn = std::make_shared<CancelSource>(CancelSource({token, Ended()}));
    std::vector ends{PlayBuildInToEndAsync(_buildIn), PauseAsync(_buildingStartDelay, token)};
    // With the default values and 21 props, the last one starts at 20 * 0.06 = 1.2 and ends at
    // 1.55, while this already returns at 1.2.
    co_await WhenAny(std::move(ends));
}

void BuildingPlot::EnsureCollected() {
    // Rest poses are read once, before an animation moves anything; a later reading could take a
    // half-sunk pose for the rest.
    if (std::exchange(_isCollected, true) || !_lockedStage) return;
    const SceneObject* grass = _tileReveal ? _tileReveal->Grass() : nullptr;
    for (SceneObject* child : _lockedStage->Children()) {
        if (grass && (grass == child || grass->IsBelow(*child))) continue;  // a model's renderer is on a node below it
        const Transform& place = child->GetTransform();
        _props.push_back({child, place.LocalPosition(), place.LocalScale(), child->IsActiveSelf()});
    }
}

void BuildingPlot::ApplyRestState(bool isUnlocked) {
    EnsureCollected();
    if (_tileReveal) _tileReveal->Stop();
    if (_lockedStage) _lockedStage->SetActive(!isUnlocked);
    for (const auto& prop : _props) {
        if (!prop.Object) continue;
        prop.Object->GetTransform().SetLocalPosition(prop.RestPosition);
        prop.Object->GetTransform().SetLocalScale(prop.RestScale);
        prop.Object->SetActive(prop.IsActive);
    }
}

void BuildingPlot::CancelBuildIn() {
    // Cleared before the cancelling, so the run's own clean-up sees that it has been replaced and
    // does not unlock the plot.
    if (const auto buildIn = std::exchange(_buildIn, nullptr)) buildIn->Cancel();
}

Task<> BuildingPlot::PlayBuildInToEndAsync(std::shared_ptr<CancelSource> buildIn) {
    const Finally end([&] {
        buildIn->Cancel();                // what is left of a build-in that failed
        if (_buildIn != buildIn) return;  // whoever cancelled it has chosen the state
        _buildIn = nullptr;
        if (!Ended().IsCancelled()) ApplyRestState(true);
    });
    std::vector parts{ClearDressingAsync(*buildIn), PaveAsync(*buildIn)};
    co_await Quietly(WhenAll(std::move(parts)));
}

Task<> BuildingPlot::ClearDressingAsync(CancelToken token) {
    // Sorts a copy by distance from where the wave starts, so the dressing goes in the order in
    // which the tiles spread.
    auto props = _props;
    std::erase_if(props, [](const Dressing& prop) { return !prop.Object || !prop.IsActive; });
    const Vector3 origin = _tileReveal ? _tileReveal->WaveOrigin() : GetTransform().Position();
    std::ranges::stable_sort(props, {},
                             [&](const Dressing& prop) { return Distance(prop.Object->GetTransform().Position(), origin); });

    std::vector<Task<>> sinking;
    // With the default stagger the nearest prop starts at once, the second after 0.06 and the
    // third after 0.12.
    for (float turn = 0; const auto& prop : props) sinking.push_back(ShrinkAndSinkAsync(prop, _shrinkStagger * turn++, token));
    co_await WhenAll(std::move(sinking));
}

Task<> BuildingPlot::ShrinkAndSinkAsync(Dressing prop, float delay, CancelToken token) {
    const auto sink = [this, prop](float t) {
        if (!prop.Object) return;
        // Halfway, at t = 0.5, a prop has half its size and is 0.15 below its rest position with
        // the default depth.
        prop.Object->GetTransform().SetLocalScale(prop.RestScale * (1 - t));
        prop.Object->GetTransform().SetLocalPosition(prop.RestPosition - Axis::Up * _sinkDepth * t);
    };
    co_await PauseAsync(delay, token);
    co_await AnimateAsync(*this, _shrinkDuration, Ease::InCubic, sink, token);
    if (prop.Object) prop.Object->SetActive(false);
}

Task<> BuildingPlot::PaveAsync(CancelToken token) {
    if (!_tileReveal) co_return;
    co_await PauseAsync(_tileStartDelay, token);
    co_await _tileReveal->PlayAsync(token);
}
