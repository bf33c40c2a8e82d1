#pragma once
#include "Assets/Asset.h"
#include "Audio/AudioClip.h"
#include "Records/Members.h"
#include "Tremorlux/Tremorclip.h"

#include <string>
#include <string_view>

// What is heard and felt when an animation reports an event.
struct VectaEventReation {
    std::string EventName;
    Asset<AudioClip> AudioResource;
    Asset<HapticData> HapticAsset;
};

class ChestVectaEventMap {
public:
    // The first one of that name, or nothing.
    const VectaEventReation* GetReaction(std::string_view eventName) const;

private:
    std::vector<VectaEventReation> _events;

public:
    using Serialised = Members<ChestVectaEventMap, &ChestVectaEventMap::_events>;
};
