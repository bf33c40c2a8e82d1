#pragma once
#include "Injection/Scope.h"

// The templates of Scope: how constructor arguments are passed by type, with no list of them anywhere.

template <class T>
struct ListOf : std::false_type {};
template <class I>
struct ListOf<std::vector<I*>> : std::true_type {
    using Item = I;
};

// Turns into whatever a constructor of Self asks for, but never into a Self to copy.
template <class Self>
struct ScopeArgument {
    template <class T>
        requires(!std::same_as<std::remove_cv_t<T>, Self> && !std::is_pointer_v<T>)
    operator T&() const {
        return Owner->Pass<std::remove_const_t<T>>(*Row);
    }
    template <class T>
    operator T*() const {
        if (auto* value = Row->FindValue<T*>()) return *value;
        return Owner->Find<std::remove_const_t<T>>();
    }

    Scope* Owner;
    ScopeRow* Row;
};

// How many arguments the constructor takes, those with defaults too.
template <class T, std::size_t... I>
consteval bool TakesArguments(std::index_sequence<I...>) {
    return std::is_constructible_v<T, decltype((void(I), std::declval<const ScopeArgument<T>&>()))...>;
}
template <class T, int Count = 0, bool IsFound = false>
consteval int CountArguments() {
    if constexpr (std::is_aggregate_v<T>)
        return 0;
    else if constexpr (TakesArguments<T>(std::make_index_sequence<Count>{}))
        return CountArguments<T, Count + 1, true>();
    else if constexpr (IsFound || Count == 40)
        return IsFound ? Count - 1 : -1;
    else
        return CountArguments<T, Count + 1>();
}

template <class T>
concept HasConstruct = requires { &T::Construct; };
template <class Owner, class... Parameters>
consteval std::size_t CountParameters(void (Owner::*)(Parameters...)) {
    return sizeof...(Parameters);
}

// What else a row of the registrations says.
template <class T>
class Registration {
public:
    Registration(Scope& scope, ScopeRow& row) : _scope(scope), _row(row) {}

    template <class... Interfaces>
    Registration& As() {
        (_scope.AddType(typeid(Interfaces), _row,
                        [](void* service) -> void* { return static_cast<Interfaces*>(static_cast<T*>(service)); }),
         ...);
        return *this;
    }

    // The scope calls Initialize, Start and Tick, as far as the service has these interfaces.
    Registration& EntryPoint() {
        if constexpr (std::derived_from<T, IInitializable>)
            _row.Initialize = [](void* service) { static_cast<IInitializable*>(static_cast<T*>(service))->Initialize(); };
        if constexpr (std::derived_from<T, IStartable>)
            _row.Start = [](void* service) { static_cast<IStartable*>(static_cast<T*>(service))->Start(); };
        if constexpr (std::derived_from<T, ITickable>)
            _row.Tick = [](void* service) { static_cast<ITickable*>(static_cast<T*>(service))->Tick(); };
        return *this;
    }

private:
    Scope& _scope;
    ScopeRow& _row;
};

template <class T, class... Values>
Registration<T> Scope::Register(Values... values) {
    auto& row = AddRow(typeid(T));
    (row.Keep(std::move(values)), ...);
    row.Make = [](Scope& scope, ScopeRow& made) -> void* { return &scope.Construct<T>(made); };
    if constexpr (requires(T& service) { service.Dispose(); })
        row.Dispose = [](void* service) { static_cast<T*>(service)->Dispose(); };
    return Registration<T>(*this, row).template As<T>();
}

template <class T>
Registration<T> Scope::RegisterInstance(T& object) {
    auto& row = AddRow(typeid(T));
    row.IsInstance = true;
    row.Make = [&object](Scope& scope, ScopeRow&) -> void* {
        scope.KeepMemoryOf(object);
        if constexpr (HasConstruct<T>) scope.Inject(object);
        return &object;
    };
    return Registration<T>(*this, row).template As<T>();
}

template <class Function>
auto Scope::RegisterFactory(Function make) {
    using Made = std::invoke_result_t<Function&, Scope&>;
    static_assert(std::is_lvalue_reference_v<Made>,
                  "a factory returns a reference to what it made, for example with scope.Create");
    using T = std::remove_reference_t<Made>;
    auto& row = AddRow(typeid(T));
    row.Make = [make = std::move(make)](Scope& scope, ScopeRow&) mutable -> void* {
        T& object = make(scope);
        scope.KeepMemoryOf(object);
        return &object;
    };
    if constexpr (requires(T& service) { service.Dispose(); })
        row.Dispose = [](void* service) { static_cast<T*>(service)->Dispose(); };
    return Registration<T>(*this, row).template As<T>();
}

template <class T>
T& Scope::Get() {
    if constexpr (std::same_as<T, Scope>)
        return *this;
    else
        return *static_cast<T*>(GetService(typeid(T)));
}

template <class T>
T* Scope::Find() {
    if constexpr (std::same_as<T, Scope>)
        return this;
    else
        return static_cast<T*>(FindService(typeid(T)));
}

template <class T, class... Values>
T& Scope::Create(Values... values) {
    const TransientRow row(*this, typeid(T));
    (row->Keep(std::move(values)), ...);
    return Construct<T>(*row);
}

template <class T>
void Scope::Inject(T& object) {
    if constexpr (std::derived_from<T, Living>) {
        if (object._isConstructed) return;
        object.GetLife()->Keep(GetLife());
    }
    const TransientRow row(*this, typeid(T));
    CallConstruct(object, *row);
    if constexpr (std::derived_from<T, Living>) object._isConstructed = true;
}

template <class T>
T& Scope::Construct(ScopeRow& row) {
    constexpr int count = CountArguments<T>();
    static_assert(count >= 0, "a service has one public constructor, which takes services and registered values");
    if constexpr (count >= 0) {
        auto& made = [&]<std::size_t... I>(std::index_sequence<I...>) -> T& {
            const ScopeArgument<T> argument{this, &row};
            return GetLife()->Make<T>((void(I), argument)...);
        }(std::make_index_sequence<count>{});
        if constexpr (HasConstruct<T>) CallConstruct(made, row);
        return made;
    }
}

template <class T>
void Scope::CallConstruct(T& object, ScopeRow& row) {
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        const ScopeArgument<T> argument{this, &row};
        object.Construct((void(I), argument)...);
    }(std::make_index_sequence<CountParameters(&T::Construct)>{});
}

template <class T>
T& Scope::Pass(ScopeRow& row) {
    if (T* value = row.FindValue<T>()) return *value;
    if constexpr (ListOf<T>::value) {
        T list;
        for (void* item : FindAll(typeid(typename ListOf<T>::Item))) list.push_back(static_cast<ListOf<T>::Item*>(item));
        return row.Keep(std::move(list));
    } else
        return Get<T>();
}

// An object that tasks of this scope's services may touch stays as long as they do.
template <class T>
void Scope::KeepMemoryOf(T& object) {
    const Living* living = nullptr;
    if constexpr (std::derived_from<T, Living>)
        living = &object;
    else if constexpr (std::is_polymorphic_v<T>)
        living = dynamic_cast<const Living*>(&object);
    if (living) GetLife()->Keep(living->GetLife());
}
