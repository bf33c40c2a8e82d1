// Random picks from lists, and shuffling. Without a generator the shared one is used.
#pragma once
#include "Maths/Random.h"

#include <utility>

struct IListExtensions {
    // An empty list gives a default value.
    template <class List>
    static typename List::value_type Random(const List& list, ::Random* generator = nullptr) {
        if (list.empty()) return {};
        return list[(generator ? *generator : ::Random::Shared()).Below(int(list.size()))];
    }

    template <class List>
    static void Shuffle(List& list, ::Random* generator = nullptr) {
        for (int count = int(list.size()); count > 1;) {
            const int drawn = (generator ? *generator : ::Random::Shared()).Below(count);
            Swap(list, drawn, --count);
        }
    }

    template <class List>
    static void Swap(List& list, int indexA, int indexB) {
        if (indexA != indexB) std::swap(list[indexA], list[indexB]);
    }
};
