#pragma once
#include "Maths/Bounds.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tweens/Tween.h"

class CameraFocusBehaviour;
class FlashcardDeckView;
class ICameraOccluderFader;
class NpcController;
class VirtualCamera;

// Lets a character host a round of flashcards: it stands still on a little stage, a camera frames it with the deck, and it
// reacts to each answer.
class FlashcardStage final : public Component {
public:
    void Construct(IPublisher<NpcEmoteSignal>& emotePublisher, ICameraOccluderFader& occluderFader) {
        _emotePublisher = &emotePublisher;
        _occluderFader = &occluderFader;
    }

    const Ref<FlashcardDeckView>& Deck() const { return _deck; }

    // Ends when the camera has arrived, or has taken too long.
    Task<> EnterAsync(CancelToken token);
    void Exit();
    void PlayGradeEmote(bool correct) { Emote(correct ? _correctEmote : _incorrectEmote); }

protected:
    void OnDisabled() override { Exit(); }

private:
    void PostNavigation();
    void ShowTheatre(bool isShown);
    void ClearSceneryFrom(const Bounds& theatre);
    void KeepOthersAway(float distance);
    void Emote(CharacterEmote emote);

    Ref<NpcController> _npc;
    Ref<CameraFocusBehaviour> _focus;
    Ref<VirtualCamera> _drillCamera;
    Ref<FlashcardDeckView> _deck;
    Ref<SceneObject> _theatre;  // pops up for the round, and all makes way for it; may be empty
    CharacterEmote _introEmote = CharacterEmote::PointUpRight;
    CharacterEmote _correctEmote = CharacterEmote::Happy;
    CharacterEmote _incorrectEmote = CharacterEmote::Sad;
    float _settleTimeoutSeconds = 2;

    IPublisher<NpcEmoteSignal>* _emotePublisher = nullptr;
    ICameraOccluderFader* _occluderFader = nullptr;
    Tween _theatreMove;
    std::optional<float> _ownRadius;  // for those who walk around the character
    bool _isEntered = false, _postedNavigation = false;

public:
    using Serialised =
        Members<FlashcardStage, &FlashcardStage::_npc, &FlashcardStage::_focus, &FlashcardStage::_drillCamera,
                &FlashcardStage::_deck, &FlashcardStage::_theatre, &FlashcardStage::_introEmote, &FlashcardStage::_correctEmote,
                &FlashcardStage::_incorrectEmote, &FlashcardStage::_settleTimeoutSeconds>;
};
