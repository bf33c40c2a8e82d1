#pragma once
#include "Audio/AudioAssets.h"
#include "Npc/CharacterEmote.h"

#include <optional>
#include <vector>

// The sounds of a character who has no words.
struct NonverbalVoice {
    struct EmoteBucket {
        CharacterEmote Emote = CharacterEmote::Happy;
        std::vector<Asset<SfxAsset>> Clips;
    };

    static std::shared_ptr<NonverbalVoice> Load(Assets& assets, const std::string& path);

    std::vector<Asset<SfxAsset>> Neutral;
    std::vector<EmoteBucket> EmoteBuckets;

    // The neutral ones, unless the emote has some of its own.
    const std::vector<Asset<SfxAsset>>& GetClips(std::optional<CharacterEmote> emote) const;
};
