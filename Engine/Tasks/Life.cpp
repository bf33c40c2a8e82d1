/*
 * Takes a life from creation through ending to freeing. Ending cancels the token and then tells
 * the dependents, while the objects stay in memory until the destructor runs. Tasks hold a life
 * through Hold, and the count climbs from a part to its maker. A thread-local chain of makings
 * lets a Living under construction find the life that owns its memory.
 */
#include "Tasks/Life.h"

#include "Loop/Loop.h"
#include "Records/TypeName.h"
#include "Tasks/Living.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

thread_local Life::Making* Life::Making::Current = nullptr;

namespace {

[[noreturn]] void Refuse(const char* why) {
    std::fprintf(stderr, "Living: %s\n", why);
    std::abort();
}

}  // namespace

std::shared_ptr<Life> Life::NewOn(Loop* loop) {
    auto handle = loop ? loop->Handle() : nullptr;
    auto life = std::shared_ptr<Life>(new Life, Release{handle});
    life->_loop = std::move(handle);
    if (loop) loop->Add(*life);
    return life;
}

std::shared_ptr<Life> Life::New(std::shared_ptr<Life> within) {
    auto life = NewOn(within ? within->GetLoop() : Loop::Current());
    if (within) life->Keep(std::move(within));
    return life;
}

std::shared_ptr<Life> Life::NewPart(const std::shared_ptr<Life>& maker) {
    auto part = NewOn(maker->GetLoop());
    part->_partOf.Maker = maker;
    if (maker->IsAlive())
        maker->Add(part->_partOf);
    else
        part->End();
    return part;
}

void Life::Keep(std::shared_ptr<Life> other) {
    if (other.get() == this || std::ranges::find(_kept, other) != _kept.end()) return;
    // A part refers to its maker only weakly, so the maker has to be kept as well; the recursion
    // climbs to the outermost one.
    if (auto maker = other->_partOf.Maker.lock()) Keep(std::move(maker));
    _kept.push_back(std::move(other));
}

void Life::AddTask() {
    // Only the first task locks the maker and only the last releases it: while the count goes 0,
    // 1, 2, 1, 0, the maker's rises once and falls once.
    if (_tasks++ > 0) return;
    _partOf.HeldMaker = _partOf.Maker.lock();
    if (_partOf.HeldMaker) _partOf.HeldMaker->AddTask();
}

void Life::RemoveTask() {
    if (--_tasks > 0) return;
    if (const auto maker = std::exchange(_partOf.HeldMaker, nullptr)) maker->RemoveTask();
}

Loop* Life::GetLoop() const { return _loop ? _loop->Target : nullptr; }

void Life::End() {
    if (!_isAlive) return;
    // Cancelling or a dependent may drop the last outside pointer, so this one keeps the life
    // until the method returns.
    const auto self = shared_from_this();
    Ended.Cancel();
    _isAlive = false;
    EndAll(_dependents);
    if (auto* loop = GetLoop()) {
        _endedAt = loop->Time().Unscaled();  // no task can finish while the application is paused
        loop->OnEnded(self);
    }
}

void Life::Add(Dependent& dependent) {
    const auto* making = Making::Current;
    // What an object subscribes in its constructor waits in the making's own list, so that a throw
    // ends just that; Succeed moves it over.
    dependent.Join(making && making->Maker == this ? Making::Current->Dependents : _dependents);
}

void Life::EndAll(Link& dependents) {
    // Unlinks before the call and reads the head anew each time, since OnOwnerEnded may remove
    // other dependents.
    while (!dependents.IsAlone()) {
        auto& dependent = static_cast<Dependent&>(*dependents.Next);
        dependent.Leave();
        dependent.OnOwnerEnded();
    }
}

Life::Making::Making(Life& maker, std::size_t size, std::align_val_t alignment)
    : Maker(&maker),
      Outer(Current),
      Memory(::operator new(size, alignment)),
      Size(size),
      Alignment(alignment),
      OnMakersLoop(maker.GetLoop()) {
    Current = this;
}

Life::Making::~Making() {
    // After Succeed the list is empty and Memory is null, so the rest cleans up only after a
    // failed construction.
    Current = Outer;
    EndAll(Dependents);
    ::operator delete(Memory, Alignment);
}

void Life::Making::Succeed(void (*destruct)(void*)) {
    Maker->_objects.push_back({std::exchange(Memory, nullptr), Alignment, destruct});
    while (!Dependents.IsAlone()) Dependents.Next->Join(Maker->_dependents);
}

Life* Life::Making::LifeAt(const void* address) {
    if (!Current) return nullptr;
    // The unsigned difference checks both bounds at once, as a lower address wraps to a huge
    // offset. With Memory at 1000 and Size 64, 1063 gives 63 and matches, 1064 doesn't.
    const auto offset = reinterpret_cast<std::uintptr_t>(address) - reinterpret_cast<std::uintptr_t>(Current->Memory);
    return offset < Current->Size ? Current->Maker : nullptr;
}

Life::~Life() {
    EndAll(_dependents);
    for (; !_objects.empty(); _objects.pop_back()) {  // newest first
        const Object object = _objects.back();
        object.Destruct(object.Address);
        ::operator delete(object.Address, object.Alignment);
    }
}

// A life that nobody holds stays until the end of the frame: a method of its objects may still run, and start another task.
void Life::Release::operator()(Life* life) const {
    // Without a loop to wait for, the life is freed at once. Otherwise a new pointer with this
    // same deleter goes to the loop, and dropping that one comes back here.
    if (life->_canBeFreed || !Of || !Of->Target) return delete life;
    life->_isAlive = false;
    EndAll(life->_dependents);
    Of->Target->FreeAfterFrame(std::shared_ptr<Life>(life, *this));
}

std::shared_ptr<Life> Living::GetLife() const {
    if (!_life) {
        _own = Life::New();
        _life = _own.get();
    }
    return _life->shared_from_this();
}

void Living::UseOwnLife(std::shared_ptr<Life> life) {
    _own = std::move(life);
    _life = _own.get();
}

Living::~Living() {
    if (_tasks) Refuse("destroyed while a task runs on it");
    if (_own) _own->End();
}

void Hold::Take(const Living& object) {
    // A life in _own doesn't own the object's memory, so holding it could not keep the object
    // valid for the task.
    if (!object._life || object._own) Refuse("runs a task, but was made neither by a scope nor with MakeShared");
    _life = object.GetLife();
    _life->AddTask();
    _object = &object;
    ++object._tasks;
}

void ThrowEmptyRef(const std::type_info& type) {
    throw std::logic_error("The " + ReadableTypeName(type) + " that a Ref should point to was destroyed or never set");
}

Hold::~Hold() {
    if (!_object) return;
    --_object->_tasks;
    _life->RemoveTask();
}
