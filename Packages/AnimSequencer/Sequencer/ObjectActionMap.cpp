/*
 * Keeps callbacks in the order they were added, with an index by object and tag through which an
 * earlier claim replaces a later one.
 */
#include "AnimSequencer/Sequencer/ObjectActionMap.h"

#include "AnimSequencer/Abstraction/ISequence.h"
#include "Scene/SceneObject.h"

void ObjectActionMap::Claim(const SceneObject& target, std::string_view tag, float time, std::function<void()> action) {
    const auto [entry, isNew] = _tags.try_emplace({target.Id(), tag}, time, _actions.size());
    if (isNew) return Add(std::move(action));
    // On a tie the first claim stays. Of claims at 0.5, 0.2 and 0.2 the second takes over the
    // place of the first in the list, and the third is dropped.
    if (time >= entry->second.Time) return;
    entry->second.Time = time;
    _actions[entry->second.Action] = std::move(action);
}

void ObjectActionMap::Clear() {
    _actions.clear();
    _tags.clear();
}

void ObjectActionMap::InvokeActions() const {
    // A copy, since an action that activates an object can have the sequencer compiled anew.
    for (const auto& action : std::vector(_actions)) action();
}

void ObjectActionMap::PrependActions(ISequence& sequence) const {
    sequence.PrependCallback([this, &sequence] { InvokePrepend(sequence); });
}

void ObjectActionMap::InvokePrepend(const ISequence& sequence) const {
    if (sequence.CompletedLoops() == 0) InvokeActions();
}
