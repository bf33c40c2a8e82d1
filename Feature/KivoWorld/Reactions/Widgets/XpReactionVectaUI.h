#pragma once
#include "Audio/ISfxManager.h"
#include "Reactions/Widgets/ReactionVectaUI.h"
#include "UI/Hud/FreeArea.h"

// Counts up the XP that a quest has paid, below the toast of the same quest.
class XpReactionVectaUI final : public ReactionVectaUI, public ILateUpdate {
public:
    static constexpr const char* TargetXpName = "target_xp_num";
    static constexpr const char* HighestYName = "highest_y_num";

    void Construct(ISfxManager& sfx, FreeArea& freeArea) {
        _sfx = &sfx;
        _freeArea = &freeArea;
    }
    void SetXpAwarded(std::int64_t amount) { SetNumber(TargetXpName, static_cast<float>(amount)); }

    void LateUpdate() override {
        if (Widget() && Widget()->Artboard())
            SetNumber(HighestYName, _freeArea->Get().Y / _freeArea->Screen().y * Widget()->Artboard()->Height());
    }

protected:
    void PlayNow() override {
        ReactionVectaUI::PlayNow();
        _sfx->Play(_xpCounterSfx);
    }

private:
    Asset<SfxAsset> _xpCounterSfx;
    ISfxManager* _sfx = nullptr;
    FreeArea* _freeArea = nullptr;

public:
    using Serialised = Extends<XpReactionVectaUI, ReactionVectaUI, &XpReactionVectaUI::_xpCounterSfx>;
};
