/*
 * Keeps tween factories in one list shared by the whole process and picks the caller's by
 * comparing Loop::Current(). SetFactory replaces the entry of the current loop, and a lookup skips
 * entries whose Until object has ended.
 */
#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"

#include "Common/Errors.h"
#include "Logging/Log.h"
#include "Loop/Loop.h"
#include "Records/TypeName.h"

namespace {

std::string NameOf(const ITweenFactory& factory) { return ShortTypeName(typeid(factory)); }

}  // namespace

TweenFactoryProvider& TweenFactoryProvider::Instance() {
    static TweenFactoryProvider instance;
    return instance;
}

ITweenFactory& TweenFactoryProvider::Factory() const {
    if (auto* factory = FindFactory()) return *factory;
    throw InvalidOperation(
        "No tween factory registered! Ensure a tween adapter (for example TweenLibraryAdapter or ManualTweenAdapter) is "
        "included in the project. The adapter registers itself when the engine starts.");
}

void TweenFactoryProvider::SetFactory(std::shared_ptr<ITweenFactory> customFactory, const Living& until) {
    if (const auto* previous = FindFactory())
        Log::Engine().Warning("Tween factory already registered as " + NameOf(*previous) + ". Overriding with " +
                              NameOf(*customFactory) + ".");
    const Loop* loop = Loop::Current();
    // Locked only now, because FindFactory above takes the same mutex, which can't be locked twice
    // by one thread.
    const std::scoped_lock lock(_mutex);
    // Removes ended entries of this loop too, so that a loop has at most one.
    std::erase_if(_entries, [&](const Entry& entry) { return entry.OfLoop == loop; });
    _entries.push_back({loop, std::move(customFactory), until});
}

// The pointer is borrowed: the entry owns the factory, and a later SetFactory on this loop drops
// that entry.
ITweenFactory* TweenFactoryProvider::FindFactory() const {
    const std::scoped_lock lock(_mutex);
    for (const Entry& entry : _entries)
        if (entry.OfLoop == Loop::Current() && entry.Until) return entry.Factory.get();
    return nullptr;
}
