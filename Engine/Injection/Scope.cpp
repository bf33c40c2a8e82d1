/*
 * Makes services on demand, runs their entry points and takes them down again. A request goes
 * through FindService or FindAll to a row and on to MakeService, whose Make may ask for further
 * services and so come back here. The rows under way form one stack, held by the outermost scope,
 * from which decorators and error texts are worked out. Build comes once, after the registrations;
 * the loop then calls Start, and End closes the scope to new services.
 */
#include "Injection/Scope.h"

#include "Records/TypeName.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

// The scope lies in the memory of its life, so it isn't deleted here: End runs first, and then
// this share of the life is let go.
void ScopeEnder::operator()(Scope* scope) {
    scope->End();
    Memory.reset();
}

OwnedScope Scope::New(Scope* parent) {
    auto life = Life::New(parent ? parent->GetLife() : nullptr);
    auto& scope = life->Make<Scope>(parent);
    return OwnedScope(&scope, ScopeEnder{std::move(life)});
}

ScopeRow& Scope::AddRow(const std::type_info& type) {
    if (_isBuilt) throw std::logic_error(ReadableTypeName(type) + " is registered after its scope was built");
    return *_rows.emplace_back(std::make_unique<ScopeRow>(type));
}

void Scope::Build() {
    // Set before anything is made, so a constructor that registers a row gets an exception and
    // can't change _rows while the loops below walk it.
    if (std::exchange(_isBuilt, true)) throw std::logic_error("A scope is built once");
    for (const auto& row : _rows)
        if (row->LacksEntryPoint)
            throw std::logic_error(ReadableTypeName(row->Type) +
                                   " is an IInitializable, IStartable or ITickable, but is registered without EntryPoint()");
    const auto makeEach = [this](auto&& isWanted) {
        for (const auto& row : _rows)
            if (isWanted(*row)) MakeService(*row);
    };
    makeEach([](const ScopeRow& row) { return row.IsInstance; });
    // All of these are made before the first Initialize runs, so one may reach another that is
    // constructed but not yet initialised.
    makeEach([](const ScopeRow& row) { return row.Initialize; });
    for (const auto& row : _rows) {
        if (!row->Initialize || _hasEnded) continue;
        if (_onFailure)
            Run(row->Initialize, *row);
        else
            row->Initialize(row->Service);
    }
    if (_hasEnded) return;  // one of them ended it
    makeEach([](const ScopeRow& row) { return row.Start || row.Tick || row.IsEager; });
    for (const auto& callback : std::exchange(_callbacks, {})) callback(*this);

    auto* loop = GetLife()->GetLoop();
    _starter.NotBefore = loop->Time().FrameNumber() + 1;
    loop->Add(_starter, Phase::Start);
}

void Scope::Start() {
    if (std::ranges::any_of(_rows, [](const auto& row) { return row->Tick; }))
        GetLife()->GetLoop()->On(Phase::Tick, *this, [this] { Tick(); });
    for (const auto& row : _rows)
        if (row->Start && !_hasEnded) Run(row->Start, *row);
}

void Scope::Tick() {
    for (const auto& row : _rows)
        if (row->Tick && !_hasEnded) Run(row->Tick, *row);
}

// Cancelled is a normal way to stop and goes unreported; other exceptions go to the handler or,
// without one, to the loop.
void Scope::Run(ScopeRow::Action action, ScopeRow& row) {
    try {
        action(row.Service);
    } catch (const Cancelled&) {
    } catch (...) {
        if (_onFailure)
            _onFailure(std::current_exception());
        else
            GetLife()->GetLoop()->Report(std::current_exception());
    }
}

void Scope::End() {
    if (std::exchange(_hasEnded, true)) return;
    const auto life = GetLife();
    _starter.Leave();
    life->Ended.Cancel();
    // A service enters _made once its Make is through, so after those it asked for there. Going
    // backwards, it is disposed before them and can still use them.
    for (auto* row : std::exchange(_made, {}) | std::views::reverse)
        if (row->Dispose) Run(row->Dispose, *row);
    life->End();
}

void Scope::MakeAll() {
    for (const auto& row : _rows) MakeService(*row);
}

void* Scope::MakeService(ScopeRow& row) {
    if (row.Service) return row.Service;
    if (_hasEnded) throw Cancelled();
    // The destructor clears the mark and the stack entry even if Make throws. Service stays null
    // then, and a later request tries again.
    struct BeingMade {
        BeingMade(std::vector<ScopeRow*>& making, ScopeRow& row) : Making(making), Row(row) {
            Row.IsBeingMade = true;
            Making.push_back(&Row);
        }
        ~BeingMade() {
            Row.IsBeingMade = false;
            Making.pop_back();
        }
        std::vector<ScopeRow*>& Making;
        ScopeRow& Row;
    } const beingMade(RowsBeingMade(), row);
    row.Service = row.Make(*this, row);
    _made.push_back(&row);
    return row.Service;
}

Scope::TransientRow::TransientRow(Scope& scope, const std::type_info& type)
    : _scope(scope), _row(std::make_unique<ScopeRow>(type)) {
    _row->IsTransient = true;
    _scope.RowsBeingMade().push_back(_row.get());
}

Scope::TransientRow::~TransientRow() {
    _scope.RowsBeingMade().pop_back();
    if (!_row->Values.empty()) _scope._transientRows.push_back(std::move(_row));
}

// Transient rows are passed over, so an object that a factory makes with Create asks in the name
// of the factory's row and can reach the service which that hides.
const ScopeRow* Scope::Requester() {
    for (const auto* row : RowsBeingMade() | std::views::reverse)
        if (!row->IsTransient) return row;
    return nullptr;
}

// The newest row here or in a parent. A decorator, which asks for its own interface, gets the row that it hides.
void* Scope::FindService(const std::type_info& type) {
    const auto* requester = Requester();
    for (auto* scope = this; scope; scope = scope->_parent) {
        const auto found = scope->_found.find(type);
        if (found == scope->_found.end()) continue;
        const auto& rows = found->second;
        // With rows A and B for one interface, B asks while it is made: end points at B, and the
        // one before it is A. Another requester matches nothing and gets B. If the requester is
        // the first row here, the search moves on to the parent.
        auto end = std::ranges::find(rows, requester, &Found::Row);
        if (end == rows.begin()) continue;
        const auto& newest = *std::prev(end);
        if (newest.Row->IsBeingMade) throw std::logic_error(PathTo(type) + ", which is still being made");
        return newest.As(scope->MakeService(*newest.Row));
    }
    return nullptr;
}

void* Scope::GetService(const std::type_info& type) {
    if (void* found = FindService(type)) return found;
    throw std::logic_error(PathTo(type) + ", which nobody registered");
}

std::vector<void*> Scope::FindAll(const std::type_info& type) {
    const auto* requester = Requester();
    std::vector<void*> all;
    for (auto* scope = this; scope; scope = scope->_parent) {
        const auto found = scope->_found.find(type);
        if (found == scope->_found.end()) continue;
        for (const auto& [row, as] : found->second) {
            if (row == requester) continue;
            if (row->IsBeingMade) throw std::logic_error(PathTo(type) + ", which is still being made");
            all.push_back(as(scope->MakeService(*row)));
        }
    }
    return all;
}

std::string Scope::PathTo(const std::type_info& type) {
    std::string path;
    // If A needs B and B needs A, the path reads "A needs B needs A".
    for (const auto* row : RowsBeingMade()) path += ReadableTypeName(row->Type) + " needs ";
    return path + ReadableTypeName(type);
}
