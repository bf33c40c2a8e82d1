/*
 * Hands an XP amount to the artboard as a number, and adds a counting sound to the base reaction.
 */
#pragma once
#include "Audio/ISfxManager.h"
#include "Reactions/Widgets/ReactionVectaUI.h"

// Counts up the XP that a quest has paid.
class XpReactionVectaUI final : public ReactionVectaUI {
public:
    static constexpr const char* TargetXpName = "target_xp_num";

    void Construct(ConstructBase<ReactionVectaUI>, ISfxManager& sfx) { _sfx = &sfx; }
    void SetXpAwarded(std::int64_t amount) { SetNumber(TargetXpName, static_cast<float>(amount)); }

protected:
    // The base calls this once the lead-in is over, so the sound starts with the animation and not
    // with Play.
    void PlayNow() override {
        ReactionVectaUI::PlayNow();
        _sfx->Play(_xpCounterSfx);
    }

private:
    Asset<SfxAsset> _xpCounterSfx;
    ISfxManager* _sfx = nullptr;

public:
    using Serialised = Extends<XpReactionVectaUI, ReactionVectaUI, &XpReactionVectaUI::_xpCounterSfx>;
};
