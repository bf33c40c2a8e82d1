/*
 * Maps a character's emote to one of a few bubbles, passes the bubble's number to the artboard and
 * raises the widget's placement by that bubble's height.
 */
#include "Reactions/Widgets/EmoteReactionVectaUI.h"

EmoteBubble EmoteReactionVectaUI::BubbleOf(CharacterEmote emote) {
    using enum CharacterEmote;
    switch (emote) {
        case Celebrate:
        case Excited:
            return EmoteBubble::Celebrate;
        case Happy:
        case VeryHappy:
        case HandsUp:
            return EmoteBubble::Happy;
        case Disappointed:
            return EmoteBubble::Disappointed;
        case VeryDisappointed:
            return EmoteBubble::VeryDisappointed;
        case Questioning:
            return EmoteBubble::Questioning;
        case Sad:
            return EmoteBubble::Sad;
        // Emotes without a bubble of their own end up as None.
        default:
            return EmoteBubble::None;
    }
}

void EmoteReactionVectaUI::SetEmote(CharacterEmote emote) {
    // Kept as well as sent, because the placement offset depends on it; SetEmote therefore has to
    // come before placement.
    _bubble = BubbleOf(emote);
    SetNumber(ActiveEmoteName, static_cast<float>(_bubble));
}

Vector2 EmoteReactionVectaUI::Pos0OffsetForPlacement() const {
    // Indexed by the value of EmoteBubble, so the order here must follow that enum. None is
    // handled apart and adds no height.
    const float heights[] = {_celebrateHeight,        _happyHeight,       _disappointedHeight,
                             _veryDisappointedHeight, _questioningHeight, _sadHeight};
    const float height = _bubble == EmoteBubble::None ? 0 : heights[static_cast<int>(_bubble)];
    return ReactionVectaUI::Pos0OffsetForPlacement() + Vector2(0, height);
}
