/*
 * Builds the scene around a character for a round and takes it down again: navigation, theatre,
 * camera focus, scenery and the distance that walkers keep. EnterAsync marks the stage as entered
 * before it first waits, so Exit can also undo an entry that was cancelled halfway. Exit runs on
 * disabling too, and a second call does nothing.
 */
#include "Flashcards/FlashcardStage.h"

#include "Camera/CameraFocusBehaviour.h"
#include "Camera/ICameraOccluderFader.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Renderer.h"
#include "Flashcards/FlashcardDeckView.h"
#include "Foundation/KivoWorldLog.h"
#include "Navigation/NavMeshAgent.h"
#include "Npc/NpcController.h"
#include "Npc/Wandering/NpcNavigationController.h"
#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"
#include "Tasks/Deadline.h"
#include "Tweens/Tweens.h"

#include <fmt/format.h>

Task<> FlashcardStage::EnterAsync(CancelToken token) {
    _isEntered = true;
    PostNavigation();
    ShowTheatre(true);
    _focus->FocusAlternate(*_drillCamera, [deck = _deck] { return deck->DrawBounds(); });

    const Deadline deadline(_settleTimeoutSeconds, Clock::Game, token);
    const bool hasSettled = co_await Quietly(WaitUntil([focus = _focus] { return focus->IsSettled(); }, deadline));
    // The wait yields false both on cancellation and on timeout. Cancellation leaves here, while a
    // timeout only costs a warning.
    token.ThrowIfCancelled();
    if (!hasSettled)
        KivoWorldLog.Warning(
            fmt::format("Drill camera on '{}' did not settle within {}s; dealing anyway", Object().Name, _settleTimeoutSeconds));
    Emote(_introEmote);
}

void FlashcardStage::PostNavigation() {
    auto* navigation = _npc->Navigation();
    if (!navigation || navigation->IsPosted()) return;
    navigation->PostForDialogue();
    // Remembers a post made here, so that Exit leaves one made by somebody else alone.
    _postedNavigation = navigation->IsPosted();
}

// The character's other parts may have been destroyed before this one.
void FlashcardStage::Exit() {
    if (!std::exchange(_isEntered, false)) return;
    ShowTheatre(false);
    _occluderFader->KeepClear({});
    KeepOthersAway(0);
    if (_focus) _focus->RestoreFocus();
    if (std::exchange(_postedNavigation, false) && _npc && _npc->Navigation()) _npc->Navigation()->ReleaseForDialogue();
}

void FlashcardStage::ShowTheatre(bool isShown) {
    constexpr float folded = 0.01f, popUpSeconds = 0.6f, foldSeconds = 0.3f;
    _theatreMove.Cancel();
    if (!_theatre) return;
    _theatre->SetActive(IsActive());
    // An inactive stage can't wait for a tween, so the theatre is hidden at once.
    if (!IsActive()) return;

    const auto scale = [theatre = _theatre](float size) { theatre->GetTransform().SetLocalScale(Vector3(size)); };
    auto& tweens = GetEngine().Get<Tweens>();
    if (isShown) {
        // The bounds have to be measured at full size; folded, they would be a hundredth of it.
        scale(1);
        const Bounds bounds = _theatre->FindBelow<Renderer>()->WorldBounds();
        ClearSceneryFrom(bounds);
        scale(folded);
        const auto grow = [this, scale, radius = bounds.Extents().x](float size) {
            scale(size);
            KeepOthersAway(size * radius);
        };
        _theatreMove = tweens.Play(*this, folded, 1, popUpSeconds, grow, Ease::OutBack);
    } else {
        // Folds from the present size, as the pop-up may have been cut short.
        _theatreMove = tweens.Play(*this, _theatre->GetTransform().LocalScale().x, folded, foldSeconds, scale, Ease::InBack)
                           .OnComplete([theatre = _theatre] { theatre->SetActive(false); });
    }
}

// Also from the way to the deck. The theatre is round, so what only reaches into a corner of its bounds may stay.
void FlashcardStage::ClearSceneryFrom(const Bounds& theatre) {
    // Half-widths of 2 become 1.6, which leaves the corners out.
    Bounds space = Bounds::Around(theatre.Centre(), theatre.Extents() * 0.8f);
    space.Enclose(_deck->DrawBounds());
    _occluderFader->KeepClear(space);
}

// Strollers walk around it as if the character were that stout.
void FlashcardStage::KeepOthersAway(float distance) {
    auto* agent = Object().Find<NavMeshAgent>();
    if (!agent) return;
    // Stored once, before the first change. A distance of 0 then restores it, since the larger of
    // the two wins.
    if (!_ownRadius) _ownRadius = agent->Settings.Radius;
    agent->Settings.Radius = std::max(distance, *_ownRadius);
}

void FlashcardStage::Emote(CharacterEmote emote) { _emotePublisher->Publish({_npc->GetNpcKey(), emote}); }
