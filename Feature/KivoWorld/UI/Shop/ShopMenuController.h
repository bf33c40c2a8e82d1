#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Records/Members.h"
#include "Shop/ShopMenuRequestQueue.h"
#include "UI/Shop/ShopModalView.h"

// Opens the menus that are asked for outside a conversation, one at a time: a newer request replaces the menu on screen. To the
// rest of the world each is a conversation without a character.
class ShopMenuController final : public Component {
public:
    void Construct(IShopMenuRequestQueue& requests, IShopUIPresenter& presenter, CancelSource& activity,
                   IPublisher<DialogueStartedSignal>& started, IPublisher<DialogueCanceledSignal>& canceled,
                   ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                   ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged);

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void HandleRequest();
    void CancelActive();
    void CancelPendingAndActive();
    Task<> DrainAsync();
    Task<> RunMenuAsync(std::string shopKey);

    Ref<ShopModalView> _view;

    IShopMenuRequestQueue* _requests = nullptr;
    IShopUIPresenter* _presenter = nullptr;
    IPublisher<DialogueStartedSignal>* _started = nullptr;
    IPublisher<DialogueCanceledSignal>* _canceled = nullptr;
    ISubscriber<DialogueCancelRequestedSignal>* _cancelRequested = nullptr;
    ISubscriber<NarrelProjectRegistryChangedSignal>* _projectsChanged = nullptr;
    CancelToken _activity;

    std::optional<CancelSource> _runCancellation;  // of the menu that is showing
    bool _isRunning = false;

public:
    using Serialised = Members<ShopMenuController, &ShopMenuController::_view>;
};
