/*
 * Keeps inactive copies of a template in a stack of weak references and makes a new copy only when
 * no living one waits. Get takes or makes a copy, resets its scale and activates it; Release puts
 * it back and counts it as returned. OnCreated fills the stack beforehand, so a subclass must be
 * able to give its template by then.
 */
#pragma once
#include "Common/Errors.h"
#include "Common/IPooledComponent.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scene/SceneObject.h"
#include "Scene/Scenes.h"
#include "Scene/Template.h"
#include "Tasks/Guarded.h"

#include <algorithm>

// Hands out copies of a template and takes them back. What is not in use waits, inactive, below the pool's own object.
template <std::derived_from<Component> T>
class AbstractPool : public Component, public IComponentPool {
public:
    struct PoolStats {
        int Current = 0;  // handed out and not yet returned
        int Peak = 0;
    };

    T& Get() {
        auto instance = TakeWaiting();
        if (!instance) instance = Make();
        // A user may have scaled the copy, so it gets back the scale that Make read from a fresh
        // one.
        instance->GetTransform().SetLocalScale(_templateScale);
        instance->Object().SetActive(true);
        // Two copies taken and one returned leave Current at 1 and Peak at 2.
        _stats.Peak = std::max(_stats.Peak, ++_stats.Current);
        return *instance;
    }

    void Release(T& instance) {
        if (std::ranges::find(_waiting, Ref<T>(instance)) != _waiting.end())
            throw InvalidOperation("An object was returned to its pool twice");
        PutBack(instance);
        --_stats.Current;
    }
    void Release(Component& component) override {
        if (auto* instance = dynamic_cast<T*>(&component)) Release(*instance);
    }

    void PreWarm(int count) {
        // PutBack and not Release, because these copies were never handed out and must not lower
        // Current. Their OnReturnToPool runs all the same.
        for (int i = 0; i < count; ++i) PutBack(*Make());
    }

    const PoolStats& GetPoolStats() const { return _stats; }

protected:
    virtual const Template& Source() const = 0;
    void OnCreated() override { PreWarm(_initialPoolSize); }

private:
    static constexpr std::size_t MaximumWaiting = 10'000;

    std::shared_ptr<T> TakeWaiting() {
        while (!_waiting.empty()) {
            // The reference doesn't keep the copy alive, so it is locked before use, and a dead
            // one is dropped while the search goes on.
            const auto latest = _waiting.back().Lock();
            _waiting.pop_back();
            if (latest) return latest;  // others may have been destroyed meanwhile
        }
        return nullptr;
    }

    std::shared_ptr<T> Make() {
        auto& object = Object().GetScenes().Instantiate(Source(), &Object(), Activation::HeldBack);
        auto* instance = object.template Find<T>();
        if (!instance) throw InvalidOperation("The template of a pool lacks the component that the pool is for");
        _templateScale = instance->GetTransform().LocalScale();
        // Set before anyone gets the copy, so that it can return itself through the untyped
        // Release.
        if (auto* pooled = dynamic_cast<IPooledComponent*>(instance)) pooled->ComponentPool = this;
        return Ref<T>(*instance).Lock();
    }

    void PutBack(T& instance) {
        // The component cleans up while its object is still active and still where the user had
        // placed it.
        if (auto* pooled = dynamic_cast<IPooledComponent*>(&instance))
            Guarded([&] { pooled->OnReturnToPool(); }, "The pooled", typeid(T));
        instance.Object().SetActive(false);
        instance.Object().SetParent(&Object());
        if (_waiting.size() < MaximumWaiting) _waiting.emplace_back(instance);
    }

    int _initialPoolSize = 30;
    Vector3 _templateScale{1, 1, 1};
    std::vector<Ref<T>> _waiting;
    PoolStats _stats;

public:
    static constexpr Wire WireNames[] = {{"_initialPoolSize", "m_InitialPoolSize", OlderName}};
    using Serialised = Members<AbstractPool, &AbstractPool::_initialPoolSize>;
};
