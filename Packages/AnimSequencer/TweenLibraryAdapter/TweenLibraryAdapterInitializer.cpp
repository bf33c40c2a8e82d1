/*
 * Gives the sequencer a factory built on the given tweens.
 */
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryAdapterInitializer.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryFactory.h"
#include "Logging/Log.h"
#include "Tweens/Tweens.h"

void TweenLibraryAdapterInitializer::RegisterFactory(Tweens& tweens) {
    // Held to the end of the function, so the provider is looked up and filled under the loop of
    // these tweens.
    const CurrentLoop current(tweens.GetLife()->GetLoop());
    auto& provider = TweenFactoryProvider::Instance();
    // The factory already there stays, and nothing is logged.
    if (provider.HasFactory()) return;
    provider.SetFactory(std::make_shared<TweenLibraryFactory>(tweens), tweens);
    Log::Engine().Info("Tweens adapter initialized and registered with TweenFactoryProvider");
}
