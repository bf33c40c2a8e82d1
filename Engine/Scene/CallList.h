// Components that are called in every frame, in order. May change while it runs.
#pragma once
#include "Scene/Component.h"

#include <algorithm>

template <class Callee>
class CallList {
public:
    void Add(Component& component, Callee& callee) {
        _arriving.push_back({component._kind->Order, component._turn, &component, &callee});
    }

    void Remove(const Component& component) {
        if (std::erase_if(_arriving, [&](const Entry& entry) { return entry.component == &component; })) return;
        const Entry key{component._kind->Order, component._turn, nullptr, nullptr};
        const auto found = std::ranges::lower_bound(_entries, key, Entry::IsBefore);
        if (found == _entries.end() || found->component != &component) return;
        found->callee = nullptr;
        _hasGaps = true;
    }

    // Who arrives during the run waits for the next one.
    template <class Call>
    void Run(Call&& call) {
        Tidy();
        for (std::size_t i = 0; i < _entries.size(); ++i)
            if (const Entry entry = _entries[i]; entry.callee && entry.component->_started) call(*entry.callee);
    }

private:
    struct Entry {
        int order;
        long turn;
        const Component* component;
        Callee* callee;
        static bool IsBefore(const Entry& a, const Entry& b) { return a.order != b.order ? a.order < b.order : a.turn < b.turn; }
    };

    void Tidy() {
        if (std::exchange(_hasGaps, false)) std::erase_if(_entries, [](const Entry& entry) { return !entry.callee; });
        if (_arriving.empty()) return;
        std::ranges::sort(_arriving, Entry::IsBefore);
        const auto middle = std::ssize(_entries);
        _entries.insert(_entries.end(), _arriving.begin(), _arriving.end());
        std::ranges::inplace_merge(_entries, _entries.begin() + middle, Entry::IsBefore);
        _arriving.clear();
    }

    std::vector<Entry> _entries, _arriving;
    bool _hasGaps = false;
};
