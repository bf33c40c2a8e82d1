/*
 * Estimates times, previews a sequence in the editor, migrates steps and keeps the names of
 * groups. PlayInEditor doesn't play the sequence but moves it frame by frame through SetPosition,
 * up to the duration that EstimateDurations sets. Group names are found by index in one list.
 */
#include "AnimSequencer/Sequencer/AnimSequencer.h"

#include <algorithm>

void AnimSequencer::EstimateDurations() {
    FlowTiming timing;
    float oneLoop = 0;
    EachStep([&](auto& step) {
        step.TotalDuration = step.UpdateTiming(timing);
        step.Time = step.StartIn(timing);
        // A loop lasts until the latest end: steps from 0 to 5 and from 1 to 3 give 5.
        oneLoop = std::max(oneLoop, step.Time + step.TotalDuration);
    });
    SetDurations(oneLoop);
}

Task<> AnimSequencer::PlayInEditor(SequenceEventActions eventAction, float speed, CancelToken token) {
    if (!_sequence) co_return;
    const bool isForward = eventAction == SequenceEventActions::PlayFromStart || eventAction == SequenceEventActions::PlayForward;
    float time = isForward ? 0 : _duration;
    EstimateDurations();
    while (isForward ? time < _duration : time > 0) {
        time += EditorUpdateDelta * (isForward ? speed : -speed);
        // Going backwards, the last step may fall below 0; the clamp makes it end exactly at the
        // start. The speed has to be above 0, or the loop would not reach its end.
        SetPosition(std::max(time, 0.0f));
        co_await NextFrame(token);
    }
}

void AnimSequencer::MigrateToSerializedReference() {
    EachStep([](auto& step) {
        step.MigrateToSerializedReference();
        step.Initialise();
    });
}

// No name at all removes the entry, and GetGroupName then falls back to its default.
void AnimSequencer::SetGroupName(int groupIndex, const std::optional<std::string>& groupName) {
    if (!groupName) {
        std::erase_if(_groupNaming, [&](const GroupNaming& group) { return group.Index == groupIndex; });
        return;
    }
    const auto found = std::ranges::find(_groupNaming, groupIndex, &GroupNaming::Index);
    if (found == _groupNaming.end()) return _groupNaming.push_back({groupIndex, *groupName});
    found->Naming = *groupName;
}

std::string AnimSequencer::GetGroupName(int groupIndex) const {
    const auto found = std::ranges::find(_groupNaming, groupIndex, &GroupNaming::Index);
    return found == _groupNaming.end() ? "New Group" : found->Naming;
}
