#pragma once
#include "Tasks/Living.h"

#include <utility>

template <class Signature>
class BoundMethod;

// A callback that can be found again in a list: BoundMethod<void()>::Of<&Zoom::Release>(*this).
// Two are equal when they are the same method of the same object, even after that object has gone.
template <class Result, class... Arguments>
class BoundMethod<Result(Arguments...)> {
public:
    template <auto Method, std::derived_from<Living> Class>
    static BoundMethod Of(Class& owner) {
        return {owner, [](Living& object, Arguments... arguments) -> Result {
                    return (static_cast<Class&>(object).*Method)(std::forward<Arguments>(arguments)...);
                }};
    }

    bool IsAlive() const { return bool(_owner); }
    const Ref<Living>& Owner() const { return _owner; }
    // Only while it is alive.
    Result operator()(Arguments... arguments) const {
        const auto owner = _owner.Lock();
        if (!owner) throw Cancelled();
        return _call(*owner, std::forward<Arguments>(arguments)...);
    }
    bool operator==(const BoundMethod& other) const { return _identity == other._identity && _call == other._call; }

private:
    using Call = Result (*)(Living&, Arguments...);
    BoundMethod(Living& owner, Call call) : _owner(owner), _identity(&owner), _call(call) {}

    Ref<Living> _owner;
    const void* _identity;
    Call _call;
};
