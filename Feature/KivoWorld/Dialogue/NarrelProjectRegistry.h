#pragma once
#include "Messaging/MessageChannel.h"
#include "Narrel/NarrelProject.h"

using NarrelProjectRef = std::shared_ptr<const NarrelProject>;

struct NarrelProjectAddedSignal {
    NarrelProjectRef Project;
};
struct NarrelProjectRemovedSignal {
    NarrelProjectRef Project;
};
// Whoever replaces the scripts must hear that one couldn't be taken, to put the old ones back. So these two, unlike other
// signals, pass a listener's failure on to their publisher, once all have heard them.
template <>
void MessageChannel<NarrelProjectAddedSignal>::Publish(const NarrelProjectAddedSignal& message);
template <>
void MessageChannel<NarrelProjectRemovedSignal>::Publish(const NarrelProjectRemovedSignal& message);

// Once for each operation that changed the set.
struct NarrelProjectRegistryChangedSignal {};

// The dialogue projects that are loaded, in the order in which they came.
class INarrelProjectRegistry {
public:
    virtual ~INarrelProjectRegistry() = default;
    virtual const std::vector<NarrelProjectRef>& Projects() const = 0;
    virtual void Add(const NarrelProjectRef& project) = 0;
    virtual void AddRange(std::vector<NarrelProjectRef> projects) = 0;
    virtual void Remove(const NarrelProjectRef& project) = 0;
    virtual void RemoveRange(std::vector<NarrelProjectRef> projects) = 0;
};

class NarrelProjectRegistry final : public INarrelProjectRegistry {
public:
    NarrelProjectRegistry(IPublisher<NarrelProjectAddedSignal>& added, IPublisher<NarrelProjectRemovedSignal>& removed,
                          IPublisher<NarrelProjectRegistryChangedSignal>& changed)
        : _added(added), _removed(removed), _changed(changed) {
        _activeInstance = this;
    }
    ~NarrelProjectRegistry() override { Dispose(); }
    void Dispose() {
        if (_activeInstance == this) _activeInstance = nullptr;
    }

    // For development tools: the newest registry of this thread's worlds, if it is still in use.
    static NarrelProjectRegistry* ActiveInstance() { return _activeInstance; }

    const std::vector<NarrelProjectRef>& Projects() const override { return _projects; }
    void Add(const NarrelProjectRef& project) override { AddRange({project}); }
    void AddRange(std::vector<NarrelProjectRef> projects) override;
    void Remove(const NarrelProjectRef& project) override { RemoveRange({project}); }
    void RemoveRange(std::vector<NarrelProjectRef> projects) override;

private:
    bool TryAdd(const NarrelProjectRef& project);
    bool TryRemove(const NarrelProjectRef& project);

    inline static thread_local NarrelProjectRegistry* _activeInstance = nullptr;

    IPublisher<NarrelProjectAddedSignal>& _added;
    IPublisher<NarrelProjectRemovedSignal>& _removed;
    IPublisher<NarrelProjectRegistryChangedSignal>& _changed;
    std::vector<NarrelProjectRef> _projects;
};
