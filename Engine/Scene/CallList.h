// Components that are called in every frame, in order. May change while it runs.
#pragma once
#include "Scene/Component.h"

#include <algorithm>

// Holds a sorted list that runs and a separate one of additions, which are merged in before the
// next run. Thus a callee may add or remove components without moving the entries under the loop.
template <class Callee>
class CallList {
public:
    void Add(Component& component, Callee& callee) {
        // Order and activation number are copied as the sort key. The component's number must stay
        // the same until Remove, which searches by it.
        _added.push_back({component._kind->Order, component._activationNumber, &component, &callee});
    }

    void Remove(const Component& component) {
        // A component that was added since the last run is not in the sorted list yet and can
        // simply go.
        if (std::erase_if(_added, [&](const Entry& entry) { return entry.component == &component; })) return;
        const Entry key{component._kind->Order, component._activationNumber, nullptr, nullptr};
        const auto found = std::ranges::lower_bound(_entries, key, Entry::IsBefore);
        if (found == _entries.end() || found->component != &component) return;
        // Emptied but not erased, since a run may be under way. The key stays, so the binary
        // search still works.
        found->callee = nullptr;
        _hasGaps = true;
    }

    // A component that is added during a run is first called in the next one.
    template <class Call>
    void Run(Call&& call) {
        ApplyChanges();
        // The entry is read anew at each step, so a component removed by an earlier callee is
        // skipped in the same run.
        for (std::size_t i = 0; i < _entries.size(); ++i)
            if (const Entry entry = _entries[i]; entry.callee && entry.component->_started) call(*entry.callee);
    }

private:
    struct Entry {
        int order;
        long activationNumber;
        const Component* component;
        Callee* callee;
        static bool IsBefore(const Entry& a, const Entry& b) {
            return a.order != b.order ? a.order < b.order : a.activationNumber < b.activationNumber;
        }
    };

    void ApplyChanges() {
        if (std::exchange(_hasGaps, false)) std::erase_if(_entries, [](const Entry& entry) { return !entry.callee; });
        if (_added.empty()) return;
        // Sorting the additions alone and merging them is enough, as the rest is in order already.
        std::ranges::sort(_added, Entry::IsBefore);
        const auto middle = std::ssize(_entries);
        _entries.insert(_entries.end(), _added.begin(), _added.end());
        std::ranges::inplace_merge(_entries, _entries.begin() + middle, Entry::IsBefore);
        _added.clear();
    }

    std::vector<Entry> _entries, _added;
    bool _hasGaps = false;
};
