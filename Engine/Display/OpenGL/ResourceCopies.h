#pragma once
#include "Display/GraphicsResource.h"

#include <memory>
#include <unordered_map>

// The graphics card's copies of one kind of resource. Each has a method Free() for its OpenGL names.
template <class Copy>
class ResourceCopies {
public:
    Copy& Of(const GraphicsResource& resource) {
        auto& entry = _entries[resource.Identity().get()];
        if (entry.Original.expired()) entry = {resource.Identity(), {}};
        return entry.Held;
    }

    void FreeUnused() {
        std::erase_if(_entries, [](const auto& entry) {
            if (!entry.second.Original.expired()) return false;
            entry.second.Held.Free();
            return true;
        });
    }
    void FreeAll() {
        for (const auto& entry : _entries) entry.second.Held.Free();
        Forget();
    }
    // When they have gone with their context.
    void Forget() { _entries.clear(); }

private:
    struct Entry {
        std::weak_ptr<GraphicsResource::Stamp> Original;  // also keeps its address from being used again
        Copy Held;
    };
    std::unordered_map<const GraphicsResource::Stamp*, Entry> _entries;
};
