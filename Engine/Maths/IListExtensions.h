// Helpers for anything with an index: random picks, shuffling, walking backwards. Without a generator the shared one is used.
#pragma once
#include "Maths/Random.h"

#include <utility>

template <class Functor, class T>
concept IForEachFunctor = requires(Functor& functor, T& item) { functor.ForEachElement(item); };

struct IListExtensions {
    static bool IsEmpty(const auto& list) { return list.size() == 0; }
    static int LastIndex(const auto& list) { return int(list.size()) - 1; }

    // The functor may change the elements.
    template <class List, IForEachFunctor<typename List::value_type> Functor>
    static void ForEachReverse(List& list, Functor& functor) {
        for (int index = LastIndex(list); index >= 0; --index) functor.ForEachElement(list[index]);
    }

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
