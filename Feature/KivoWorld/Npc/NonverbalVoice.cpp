/*
 * Loads a record of sound clips and chooses the list that suits an emote.
 */
#include "Npc/NonverbalVoice.h"

#include "Assets/RecordAsset.h"

std::shared_ptr<NonverbalVoice> NonverbalVoice::Load(Assets& assets, const std::string& path) {
    return LoadRecord<NonverbalVoice>(assets, path);
}

const std::vector<Asset<SfxAsset>>& NonverbalVoice::GetClips(std::optional<CharacterEmote> emote) const {
    // Without an emote no bucket matches, and a bucket with no clips is passed over.
    for (const auto& bucket : EmoteBuckets)
        if (bucket.Emote == emote && !bucket.Clips.empty()) return bucket.Clips;
    return Neutral;
}
