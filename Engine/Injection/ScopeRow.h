#pragma once
#include <functional>
#include <memory>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>

class Scope;

// One registration: how its service is made, and what the scope does with it later.
struct ScopeRow {
    using Action = void (*)(void* service);

    explicit ScopeRow(const std::type_info& type) : Type(type) {}

    template <class T>
    T* FindValue() const {
        const auto found = Values.find(typeid(T));
        return found == Values.end() ? nullptr : static_cast<T*>(found->second.get());
    }
    template <class T>
    T& Keep(T value) {
        auto kept = std::make_shared<T>(std::move(value));
        Values[typeid(T)] = kept;
        return *kept;
    }

    const std::type_info& Type;
    std::function<void*(Scope&, ScopeRow&)> Make;
    std::unordered_map<std::type_index, std::shared_ptr<void>> Values;  // constructor arguments given by hand, and lists
    Action Initialize = nullptr, Start = nullptr, Tick = nullptr, Dispose = nullptr;
    void* Service = nullptr;
    bool IsBeingMade = false, IsInstance = false, IsTransient = false, IsEager = false;
    bool LacksEntryPoint = false;  // has an interface of EntryPoints.h, but EntryPoint() wasn't called
};
