/*
 * Loads a clip from its record and stores the effective duration in Length.
 */
#include "Animation/AnimationClip.h"

#include "Assets/RecordAsset.h"

std::shared_ptr<AnimationClip> AnimationClip::Load(Assets& assets, const std::string& path) {
    auto clip = LoadRecord<AnimationClip>(assets, path);
    clip->Length = clip->Duration();
    return clip;
}
