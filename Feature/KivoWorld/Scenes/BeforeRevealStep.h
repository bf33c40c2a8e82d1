#pragma once
#include "Foundation/SceneId.h"
#include "Tasks/Task.h"

// Work that is done while the screen is still covered: BeforeRevealStep::Of<&Presenter::PrepareAsync>(*this).
// Two steps are equal when they are the same method of the same object.
class BeforeRevealStep {
public:
    template <auto Method, std::derived_from<Living> Owner>
    static BeforeRevealStep Of(Owner& owner) {
        return {Ref<Owner>(owner), &owner, [](Living& object, SceneId sceneId, CancelToken token) -> Task<> {
                    return (static_cast<Owner&>(object).*Method)(sceneId, std::move(token));
                }};
    }

    // Nothing once its object is gone.
    std::optional<Task<>> Run(SceneId sceneId, CancelToken token) const {
        const auto owner = _owner.Lock();
        if (!owner) return {};
        return _call(*owner, sceneId, std::move(token));
    }
    bool operator==(const BeforeRevealStep& other) const { return _identity == other._identity && _call == other._call; }

private:
    using Call = Task<> (*)(Living&, SceneId, CancelToken);
    BeforeRevealStep(Ref<Living> owner, const void* identity, Call call)
        : _owner(std::move(owner)), _identity(identity), _call(call) {}

    Ref<Living> _owner;
    const void* _identity;  // an object that is being destroyed can still remove its step
    Call _call;
};
