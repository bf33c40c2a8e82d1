#pragma once
#include "Injection/EntryPoints.h"
#include "Injection/Named.h"
#include "Injection/ScopeRow.h"
#include "Loop/Loop.h"
#include "Tasks/Living.h"

#include <concepts>
#include <utility>
#include <vector>

class Scope;

// As a parameter of Construct, has the base class's Construct called first:
//   void Construct(ConstructBase<AbstractActivity>, IQuests& quests);
template <class Base>
struct ConstructBase {};

template <class T>
class Registration;

// The deleter of OwnedScope: ends the scope, whose memory is freed later.
struct ScopeEnder {
    void operator()(Scope* scope);
    std::shared_ptr<Life> Memory;
};
using OwnedScope = std::unique_ptr<Scope, ScopeEnder>;

// A dependency-injection container.
//
//   scope.Register<GemCounter>().As<IGemCounter>();
//   scope.Register<GemToast>().EntryPoint();  // explicit GemToast(IGemCounter& gems, IHaptics* haptics)
//   scope.Build();
//
// It makes services on first use, one of each, and hands them to each other's constructors by type:
//   T&                           required
//   T*                           empty if nobody registered it
//   const std::vector<I*>&       every implementation, those of the parents last
//   Named<"hour", int>, Config&  values given in the registration, before any service
// The parameters of a public method Construct are filled in the same way, once. That is how components get their services.
class Scope : public Living {
public:
    static OwnedScope New(Scope* parent = nullptr);

    // Rows are found by the type itself and by each As<...>(). A later row hides an earlier one, and all of the parent's.
    template <class T, class... Values>
    Registration<T> Register(Values... values);
    // An object that lives at least as long as this scope. If it has a method Construct, that is called when the scope is built.
    template <class T>
    Registration<T> RegisterInstance(T& object);
    // A value that the scope owns.
    template <class T>
    Registration<T> RegisterValue(T value) {
        return RegisterInstance(GetLife()->Make<T>(std::move(value)));
    }
    // Makes the service with a function of the scope; that may use Create, or ask for the service that this one hides.
    template <class Function>
    auto RegisterFactory(Function make);

    void OnBuilt(std::function<void(Scope&)> callback) { _callbacks.push_back(std::move(callback)); }
    // With a handler, an entry point that throws doesn't stop the others. Without one, a failing Initialize throws out of Build.
    void OnEntryPointFailure(std::function<void(std::exception_ptr)> handler) { _onFailure = std::move(handler); }
    // Makes and initialises the entry points, then runs the callbacks. Starts and ticks follow from the next frame.
    void Build();

    template <class T>
    T& Get();
    template <class T>
    T* Find();
    // Makes a new T that isn't registered. The scope owns its memory.
    template <class T, class... Values>
    T& Create(Values... values);
    // Calls object.Construct(services...), unless that happened before.
    template <class T>
    void Inject(T& object);

    // Disposes the services, newest first. Those that exist can still be called by running tasks; no new ones are made.
    void End();
    bool HasEnded() const { return _hasEnded; }
    Scope* Parent() const { return _parent; }

    // For the test that every service can be made.
    void MakeAll();

private:
    template <class>
    friend class Registration;
    friend class Life;
    template <class>
    friend struct ScopeArgument;
    struct Found {
        ScopeRow* Row;
        void* (*As)(void*);
    };

    // The row of an unregistered object while that is made or injected. Kept if it stores values that the object may refer to.
    class TransientRow {
    public:
        TransientRow(Scope& scope, const std::type_info& type);
        ~TransientRow();
        ScopeRow& operator*() const { return *_row; }
        ScopeRow* operator->() const { return _row.get(); }

    private:
        Scope& _scope;
        std::unique_ptr<ScopeRow> _row;
    };
    struct Starter final : LoopEntry {
        explicit Starter(Scope& scope) : Owner(scope) {}
        void Resume() override { Owner.Start(); }
        Scope& Owner;
    };

    explicit Scope(Scope* parent) : _parent(parent) {}

    ScopeRow& AddRow(const std::type_info& type);
    void AddType(std::type_index type, ScopeRow& row, void* (*as)(void*)) { _found[type].push_back({&row, as}); }
    void* FindService(const std::type_info& type);
    void* GetService(const std::type_info& type);
    std::vector<void*> FindAll(const std::type_info& type);
    void* MakeService(ScopeRow& row);

    void Start();
    void Tick();
    void Run(ScopeRow::Action action, ScopeRow& row);
    const ScopeRow* Requester();
    std::vector<ScopeRow*>& RowsBeingMade() { return _parent ? _parent->RowsBeingMade() : _making; }
    std::string PathTo(const std::type_info& type);

    template <class T>
    T& MakeObject(ScopeRow& row);
    template <class T>
    T& Pass(ScopeRow& row);
    template <class T>
    void CallConstruct(T& object, ScopeRow& row);
    template <class T>
    void KeepMemoryOf(T& object);

    Scope* _parent;
    std::vector<std::unique_ptr<ScopeRow>> _rows, _transientRows;
    std::unordered_map<std::type_index, std::vector<Found>> _found;
    std::vector<ScopeRow*> _made, _making;
    std::vector<std::function<void(Scope&)>> _callbacks;
    std::function<void(std::exception_ptr)> _onFailure;
    Starter _starter{*this};
    bool _isBuilt = false, _hasEnded = false;
};

#include "Injection/ScopeConstruction.h"
