/*
 * Keeps the loaded projects in order and announces changes on two levels: one signal per project
 * right after the list changed, then one for the whole batch if anything changed. A null,
 * duplicate or unknown project is logged and skipped, and the batch goes on.
 */
#include "Dialogue/NarrelProjectRegistry.h"

#include "Foundation/KivoWorldLog.h"

#include <algorithm>

template <>
void MessageChannel<NarrelProjectAddedSignal>::Publish(const NarrelProjectAddedSignal& message) {
    _event.RaiseOrThrow(message);
}

template <>
void MessageChannel<NarrelProjectRemovedSignal>::Publish(const NarrelProjectRemovedSignal& message) {
    _event.RaiseOrThrow(message);
}

void NarrelProjectRegistry::AddRange(std::vector<NarrelProjectRef> projects) {
    bool hasChanged = false;
    for (const auto& project : projects) hasChanged |= TryAdd(project);
    if (hasChanged) _changed.Publish({});
}

// The list is taken by value because a caller may pass Projects() itself, which the erasing would
// otherwise change under the loop.
void NarrelProjectRegistry::RemoveRange(std::vector<NarrelProjectRef> projects) {
    bool hasChanged = false;
    for (const auto& project : projects) hasChanged |= TryRemove(project);
    if (hasChanged) _changed.Publish({});
}

bool NarrelProjectRegistry::TryAdd(const NarrelProjectRef& project) {
    if (!project) {
        KivoWorldLog.Error("Cannot add a null Narrel project");
        return false;
    }
    if (std::ranges::find(_projects, project) != _projects.end()) {
        KivoWorldLog.Error("Narrel project '" + project->Name + "' is already loaded");
        return false;
    }
    _projects.push_back(project);
    // The project is already listed here, so if Publish throws, it stays listed, later ones aren't
    // tried and no batch signal follows.
    _added.Publish({project});
    return true;
}

bool NarrelProjectRegistry::TryRemove(const NarrelProjectRef& project) {
    if (!project) {
        KivoWorldLog.Error("Cannot remove a null Narrel project");
        return false;
    }
    const auto found = std::ranges::find(_projects, project);
    if (found == _projects.end()) {
        KivoWorldLog.Error("Narrel project '" + project->Name + "' is not loaded");
        return false;
    }
    _projects.erase(found);
    _removed.Publish({project});
    return true;
}
