/*
 * Turns the parameter types of a constructor or a Construct method into requests to the scope.
 * CountArguments finds how many arguments a class takes, MakeObject passes that many
 * ScopeArguments, and the compiler picks a conversion for each parameter, which leads to Pass or,
 * for pointers, to FindValue and Find. The Register methods store such steps in a row, to be run
 * when the service is first needed, and return a Registration that adds interfaces and entry
 * points to that row.
 */
#pragma once
#include "Injection/Scope.h"

// The templates of Scope: how constructor arguments are passed by type, with no list of them anywhere.

template <class T>
struct ListOf : std::false_type {};
template <class I>
struct ListOf<std::vector<I*>> : std::true_type {
    using Item = I;
};

// Converts to whatever a constructor of Self asks for, except Self, which would select the copy constructor.
template <class Self>
struct ScopeArgument {
    // Pointers are left to the other conversion, so that a missing T* is null where a missing T&
    // throws.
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
    // The comma expression repeats the same argument for each index, so three indices test a call
    // with three arguments.
    return std::is_constructible_v<T, decltype((void(I), std::declval<const ScopeArgument<T>&>()))...>;
}
// Counts upwards until a number fits and the next doesn't: for two parameters, 0 and 1 fail, 2
// fits, 3 fails, and the answer is 2. With a default for the second, 1 fits as well and the answer
// is still 2. If nothing up to 40 fits, the -1 makes MakeObject refuse the class.
template <class T, int Count = 0, bool IsFound = false>
consteval int CountArguments() {
    // Since C++20, parentheses can fill the fields of an aggregate, so without this case the scope
    // would try to supply them as services.
    if constexpr (std::is_aggregate_v<T>)
        return 0;
    else if constexpr (TakesArguments<T>(std::make_index_sequence<Count>{}))
        return CountArguments<T, Count + 1, true>();
    else if constexpr (IsFound || Count == 40)
        return IsFound ? Count - 1 : -1;
    else
        return CountArguments<T, Count + 1>();
}

// Living's placeholder is public, so the name is unusable only if a subclass hides it with a method that can't be called.
template <class T>
constexpr bool HasUnusableConstruct = std::derived_from<T, Living> && !requires { &T::Construct; };

template <class T>
consteval bool HasConstruct() {
    static_assert(!HasUnusableConstruct<T>, "Construct must be public, and neither overloaded nor a template");
    return requires { requires std::is_member_function_pointer_v<decltype(&T::Construct)>; };
}

// The class that a ConstructBase parameter names; void for any other parameter.
template <class Parameter>
struct NamedBase {
    using Type = void;
};
template <class Base>
struct NamedBase<ConstructBase<Base>> {
    using Type = Base;
};

template <class T>
concept IsEntryPoint =
    std::derived_from<T, IInitializable> || std::derived_from<T, IStartable> || std::derived_from<T, ITickable>;

template <class... Types>
constexpr bool AreDistinct = true;
template <class First, class... Rest>
constexpr bool AreDistinct<First, Rest...> = (!std::same_as<First, Rest> && ...) && AreDistinct<Rest...>;

// Returned by the Register methods, to say more about the row.
template <class T>
class Registration {
public:
    Registration(Scope& scope, ScopeRow& row) : _scope(scope), _row(row) {}

    // The cast goes through T* because the void* was made from one: with several bases, an
    // interface can lie at another address than the object.
    template <class... Interfaces>
    Registration& As() {
        (_scope.AddType(typeid(Interfaces), _row,
                        [](void* service) -> void* { return static_cast<Interfaces*>(static_cast<T*>(service)); }),
         ...);
        return *this;
    }

    // The scope calls Initialize, Start and Tick, as far as the service has these interfaces.
    Registration& EntryPoint() {
        static_assert(IsEntryPoint<T>, "an entry point derives from IInitializable, IStartable or ITickable; see also Eager()");
        // Build throws while this is set, which catches an entry point that would not be called.
        _row.LacksEntryPoint = false;
        if constexpr (std::derived_from<T, IInitializable>)
            _row.Initialize = [](void* service) { static_cast<IInitializable*>(static_cast<T*>(service))->Initialize(); };
        if constexpr (std::derived_from<T, IStartable>)
            _row.Start = [](void* service) { static_cast<IStartable*>(static_cast<T*>(service))->Start(); };
        if constexpr (std::derived_from<T, ITickable>)
            _row.Tick = [](void* service) { static_cast<ITickable*>(static_cast<T*>(service))->Tick(); };
        return *this;
    }

    // The scope makes the service when it is built, even if nobody asks for it.
    Registration& Eager() {
        _row.IsEager = true;
        return *this;
    }

private:
    Scope& _scope;
    ScopeRow& _row;
};

template <class T, class... Values>
Registration<T> Scope::Register(Values... values) {
    static_assert(AreDistinct<Values...>, "values are passed by type: tell two of one type apart with Named");
    auto& row = AddRow(typeid(T));
    row.LacksEntryPoint = IsEntryPoint<T>;
    (row.Keep(std::move(values)), ...);
    row.Make = [](Scope& scope, ScopeRow& made) -> void* { return &scope.MakeObject<T>(made); };
    if constexpr (requires(T& service) { service.Dispose(); })
        row.Dispose = [](void* service) { static_cast<T*>(service)->Dispose(); };
    return Registration<T>(*this, row).template As<T>();
}

template <class T>
Registration<T> Scope::RegisterInstance(T& object) {
    // No Dispose is stored, unlike in Register, so End doesn't call that method on the object even
    // if it has one.
    auto& row = AddRow(typeid(T));
    row.IsInstance = true;
    row.Make = [&object](Scope& scope, ScopeRow&) -> void* {
        scope.KeepMemoryOf(object);
        if constexpr (HasConstruct<T>()) scope.Inject(object);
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
    // The row goes by the declared return type: a factory that returns an interface is found by
    // that interface, and not by the class behind it.
    auto& row = AddRow(typeid(T));
    row.LacksEntryPoint = IsEntryPoint<T>;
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
    static_assert(AreDistinct<Values...>, "values are passed by type: tell two of one type apart with Named");
    // This row never enters _made, so each call makes a new object, and End doesn't call its
    // Dispose.
    const TransientRow row(*this, typeid(T));
    (row->Keep(std::move(values)), ...);
    return MakeObject<T>(*row);
}

template <class T>
void Scope::Inject(T& object) {
    if constexpr (std::derived_from<T, Living>) {
        if (object._isConstructed) return;
        // The object may hold on to the services it is given, so it keeps this scope's life in
        // memory.
        object.GetLife()->Keep(GetLife());
    }
    const TransientRow row(*this, typeid(T));
    CallConstruct(object, *row);
    // Set last, so that a Construct that throws can be tried again.
    if constexpr (std::derived_from<T, Living>) object._isConstructed = true;
}

template <class T>
T& Scope::MakeObject(ScopeRow& row) {
    constexpr int count = CountArguments<T>();
    static_assert(count >= 0, "a service has one public constructor, which takes services and registered values");
    if constexpr (count >= 0) {
        auto& made = [&]<std::size_t... I>(std::index_sequence<I...>) -> T& {
            const ScopeArgument<T> argument{this, &row};
            return GetLife()->Make<T>((void(I), argument)...);
        }(std::make_index_sequence<count>{});
        if constexpr (HasConstruct<T>()) CallConstruct(made, row);
        return made;
    }
}

template <class T>
void Scope::CallConstruct(T& object, ScopeRow& row) {
    // For a ConstructBase parameter, the named class's Construct runs first, with services from
    // the same row, and may name a base of its own. The object's own Construct follows and gets an
    // empty tag in that place.
    const auto constructBase = [&]<class Base>(std::type_identity<Base>) {
        if constexpr (!std::is_void_v<Base>) CallConstruct<Base>(object, row);
    };
    [&]<class Owner, class... Parameters>(void (Owner::*construct)(Parameters...)) {
        (constructBase(std::type_identity<typename NamedBase<Parameters>::Type>()), ...);
        [[maybe_unused]] const ScopeArgument<T> argument{this, &row};
        (object.*construct)((void(std::type_identity<Parameters>()), argument)...);
    }(&T::Construct);
}

template <class T>
T& Scope::Pass(ScopeRow& row) {
    // Looking here first lets a registered value hide a service of its type, and lets a second
    // parameter of the same list type reuse the list kept below.
    if (T* value = row.FindValue<T>()) return *value;
    if constexpr (!std::is_void_v<typename NamedBase<T>::Type>) {
        static T tag;
        return tag;
    } else if constexpr (ListOf<T>::value) {
        T list;
        for (void* item : FindAll(typeid(typename ListOf<T>::Item))) list.push_back(static_cast<ListOf<T>::Item*>(item));
        // Kept in the row because the parameter is a reference that the object may store; a local
        // list would be gone on return.
        return row.Keep(std::move(list));
    } else
        return Get<T>();
}

// An object that tasks of this scope's services may touch stays as long as they do.
template <class T>
void Scope::KeepMemoryOf(T& object) {
    // If T doesn't derive from Living, as with an interface that a factory returns, the object
    // itself is asked at run time. That needs a virtual method in T; without one, or if the object
    // is no Living, nothing is kept, and its owner must see that it lives long enough.
    const Living* living = nullptr;
    if constexpr (std::derived_from<T, Living>)
        living = &object;
    else if constexpr (std::is_polymorphic_v<T>)
        living = dynamic_cast<const Living*>(&object);
    if (living) GetLife()->Keep(living->GetLife());
}
