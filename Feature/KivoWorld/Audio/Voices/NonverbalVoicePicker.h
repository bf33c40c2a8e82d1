#pragma once
#include "Maths/Random.h"
#include "Npc/NonverbalVoice.h"

// Picks the sounds of one voice at random, but never the same one twice in a row while there is another.
class NonverbalVoicePicker {
public:
    NonverbalVoicePicker(const NonverbalVoice& voice, Random& random) : _voice(voice), _random(random) {}

    // Empty when the voice has no sound for the emote.
    Asset<SfxAsset> Pick(std::optional<CharacterEmote> emote, bool replay);

private:
    const NonverbalVoice& _voice;
    Random& _random;
    Asset<SfxAsset> _lastClip;
};
