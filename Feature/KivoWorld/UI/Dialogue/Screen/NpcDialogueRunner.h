#pragma once
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "UI/Dialogue/Screen/INpcDialogueRunner.h"

class IGetItemPresenter;
class IGiveItemPresenter;
class IInventoryManager;
class IKivoWorldTrackingCoordinator;
class IShopUIPresenter;
class ISpeakingExercisePresenter;

// Pulls lines, options and waits out of a session. A node's tag says how its options are answered:
//
//   (none)              by tapping a card
//   speaking_exercise   by speaking
//   give_item           by handing an item over
//   shop_menu           not at all: the menu of the node's shop is shown, and the first option follows
class NpcDialogueRunner final : public INpcDialogueRunner, public Living {
public:
    NpcDialogueRunner(ISpeakingExercisePresenter& speaking, IGetItemPresenter& getItem, IGiveItemPresenter& giveItem,
                      IShopUIPresenter& shop, IInventoryManager& inventory, IPublisher<NpcEmoteSignal>& emotes,
                      IKivoWorldTrackingCoordinator& tracking)
        : _speaking(speaking),
          _getItem(getItem),
          _giveItem(giveItem),
          _shop(shop),
          _inventory(inventory),
          _emotes(emotes),
          _tracking(tracking) {}

    Task<bool> RunAsync(DialogueSession session, NpcDialogueViews views, CancelToken token) override;
    void PublishEmote(const DialogueLine& line);

private:
    Task<> Play(std::shared_ptr<DialogueSession> session, NpcDialogueViews views, CancelToken token);
    Task<> PlayLine(DialogueContent content, NpcDialogueViews views, CancelToken token);
    Task<std::optional<int>> ChooseOption(DialogueContent content, NpcDialogueViews views, CancelToken token);
    Task<std::optional<int>> ChooseCard(DialogueContent content, Ref<INpcDialogueView> view, CancelToken token);

    ISpeakingExercisePresenter& _speaking;
    IGetItemPresenter& _getItem;
    IGiveItemPresenter& _giveItem;
    IShopUIPresenter& _shop;
    IInventoryManager& _inventory;
    IPublisher<NpcEmoteSignal>& _emotes;
    IKivoWorldTrackingCoordinator& _tracking;
    std::optional<std::string> _prevLine;  // also of an earlier conversation
};
