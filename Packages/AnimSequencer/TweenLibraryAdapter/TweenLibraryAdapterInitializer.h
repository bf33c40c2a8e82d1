#pragma once

class Tweens;

// Registers the engine's tweens with the sequencer, unless somebody has registered other ones.
struct TweenLibraryAdapterInitializer {
    static void Initialize(Tweens& tweens) { RegisterFactory(tweens); }
    static void RegisterFactory(Tweens& tweens);
};
