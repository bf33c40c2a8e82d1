/*
 * Switches objects by counting who wants them: SwitchedObjects reduces the wishes of one list to
 * changes, and ActiveCounter adds these up by object id.
 */
#include "AnimSequencer/Controls/SwitchedObjects.h"

#include <algorithm>

void ActiveCounter::Change(SceneObject& object, int change) {
    // An object without a count starts at 0, so a change of 0 deactivates it.
    int& count = _counts[object.Id()];
    count = std::max(count + change, 0);
    object.SetActive(count > 0);
}

void ActiveCounter::Forget(const SceneObjects& objects) {
    for (const auto& object : objects)
        if (object) _counts.erase(object->Id());
}

void SwitchedObjects::Want(const SceneObjects& objects, bool isWanted, ActiveCounter& counter) {
    for (const auto& object : objects) {
        if (!object) continue;
        // Wanting an object twice gives 1, then 0.
        const int change = isWanted ? int(_wanted.insert(object->Id()).second) : -int(_wanted.erase(object->Id()));
        counter.Change(*object, change);
    }
}

void SwitchedObjects::Show(const SceneObjects& objects) {
    for (const auto& object : objects)
        if (object) object->SetActive(true);
}
