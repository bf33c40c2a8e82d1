#pragma once
#include "Audio/AudioAssets.h"
#include "Npc/CharacterEmote.h"

#include <optional>
#include <vector>

// The sounds of a character who has no words, or who makes them before he speaks.
struct NonverbalVoice {
    struct EmoteBucket {
        CharacterEmote Emote = CharacterEmote::Happy;
        std::vector<Asset<SfxAsset>> Clips;
    };

    static std::shared_ptr<NonverbalVoice> Load(Assets& assets, const std::string& path);

    std::vector<Asset<SfxAsset>> Neutral;
    std::vector<EmoteBucket> EmoteBuckets;
    bool PrecedesSpeech = false;

    // The neutral ones, unless the emote has some of its own.
    const std::vector<Asset<SfxAsset>>& GetClips(std::optional<CharacterEmote> emote) const;
};
