// What may be left in the world of something that has ended.
#pragma once
#include "Records/EachField.h"

#include <string>

class Engine;

namespace Traces {

// A prop that is squashed or a lamp that doesn't look as it was switched. When the learner is at leisure, also scenery that is
// still faded, or a character who stands there as if in a conversation. Nothing if all is well.
std::string Find(Engine& engine, bool isAtLeisure);

// A private field that scene files can set.
template <class T, class Owner>
const T& FieldOf(const Owner& owner, std::string_view name) {
    const T* found = nullptr;
    EachField(owner, [&]<class F>(std::string_view itsName, const F& field) {
        if constexpr (std::same_as<F, T>)
            if (itsName == name) found = &field;
    });
    return *found;
}

}  // namespace Traces
