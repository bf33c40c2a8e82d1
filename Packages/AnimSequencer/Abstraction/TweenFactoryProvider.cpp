#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"

#include "Common/Errors.h"
#include "Logging/Log.h"
#include "Records/TypeName.h"

namespace {

std::string NameOf(const ITweenFactory& factory) { return ShortTypeName(typeid(factory)); }

}  // namespace

TweenFactoryProvider& TweenFactoryProvider::Instance() {
    static TweenFactoryProvider instance;
    return instance;
}

ITweenFactory& TweenFactoryProvider::Factory() const {
    if (HasFactory()) return *_factory;
    throw InvalidOperation(
        "No tween factory registered! Ensure a tween adapter (for example TweenLibraryAdapter or ManualTweenAdapter) is "
        "included in the project. The adapter registers itself when the engine starts.");
}

void TweenFactoryProvider::SetFactory(std::shared_ptr<ITweenFactory> customFactory, const Living& until) {
    if (HasFactory())
        Log::Engine().Warning("Tween factory already registered as " + NameOf(*_factory) + ". Overriding with " +
                              NameOf(*customFactory) + ".");
    _factory = std::move(customFactory);
    _until = until;
}
