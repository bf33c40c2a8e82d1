#pragma once
#include "Npc/CharacterEmote.h"
#include "Reactions/Widgets/ReactionVectaUI.h"

// The bubbles that the artboard knows, by its numbers.
enum class EmoteBubble { None = -1, Celebrate, Happy, Disappointed, VeryDisappointed, Questioning, Sad };

// A bubble that shows what a character feels. Gestures have none.
class EmoteReactionVectaUI final : public ReactionVectaUI {
public:
    static constexpr const char* ActiveEmoteName = "active_emote_num";

    static bool HasReaction(CharacterEmote emote) { return BubbleOf(emote) != EmoteBubble::None; }
    void SetEmote(CharacterEmote emote);

protected:
    Vector2 Pos0OffsetForPlacement() const override;

private:
    static EmoteBubble BubbleOf(CharacterEmote emote);

    // Each bubble stands clear of the movement that goes with it.
    float _celebrateHeight = 0, _happyHeight = 0, _disappointedHeight = 0, _veryDisappointedHeight = 0;
    float _questioningHeight = 0, _sadHeight = 0;
    EmoteBubble _bubble = EmoteBubble::None;

public:
    using Serialised = Extends<EmoteReactionVectaUI, ReactionVectaUI, &EmoteReactionVectaUI::_celebrateHeight,
                               &EmoteReactionVectaUI::_happyHeight, &EmoteReactionVectaUI::_disappointedHeight,
                               &EmoteReactionVectaUI::_veryDisappointedHeight, &EmoteReactionVectaUI::_questioningHeight,
                               &EmoteReactionVectaUI::_sadHeight>;
};
