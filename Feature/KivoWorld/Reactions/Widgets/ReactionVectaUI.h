#pragma once
#include "Reactions/Widgets/IVectaReaction.h"
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"
#include "Widgets/AbstractVectaViewModelController.h"

class FreeArea;

// Base of the reactions' controllers. Their widgets cover the screen, and are told where on it to play.
class ReactionVectaUI : public AbstractVectaViewModelController, public IVectaReaction {
public:
    static constexpr const char* PlayTrigger = "reaction_trig";
    static constexpr const char* ExitTrigger = "exit_trig";  // the animation fires it at its end
    static constexpr const char* StartXName = "pos_0_x_num";
    static constexpr const char* StartYName = "pos_0_y_num";
    static constexpr const char* HighestYName = "highest_y_num";  // above it are the HUD and a toast

    void Construct(FreeArea& freeArea) { _freeArea = &freeArea; }
    void Play() override { Play(false); }
    void Play(bool skipLeadIn) override;
    void Hide() override;
    void SetStartScreenPosition(Vector2 characterPosition) override;

protected:
    void OnCreated() override;
    bool RequiresViewModel() const override { return true; }

    virtual Vector2 Pos0OffsetForPlacement() const { return _pos0Offset; }
    virtual void PlayNow();
    // From pixels of the screen to the artboard's units, whose y runs downwards. Nothing before the artboard has loaded.
    std::optional<Vector2> ToArtboard(Vector2 screenPoint) const;

private:
    Task<> PlayAfterLeadIn(CancelToken token);

    Vector2 _pos0Offset{0};    // from the character, in the artboard's units; y is up
    float _leadInSeconds = 0;  // of waiting before it plays
    Lifetime _leadIn{*this};
    FreeArea* _freeArea = nullptr;

public:
    using Serialised = Extends<ReactionVectaUI, AbstractVectaViewModelController, &ReactionVectaUI::_pos0Offset,
                               &ReactionVectaUI::_leadInSeconds>;
};
