/*
 * Keeps at most one list open by holding it in a single reference. Reveals, reward stages and the
 * menu signal all end in Close.
 */
#include "UI/Hud/OpenList.h"

OpenList::OpenList(IRewardPresentationDirector& director, ISubscriber<UnlockPresentationStateSignal>& reveals,
                   IPublisher<MenuOpenedSignal>& menuOpened, ISubscriber<MenuOpenedSignal>& menus)
    : _menuOpened(menuOpened) {
    for (const RewardStage stage : {RewardStage::Toast, RewardStage::Vignette})
        director.RegisterStage(stage, RewardStageHandler::Of<&OpenList::MakeWayAsync>(*this));
    reveals.Subscribe(*this, [this](const UnlockPresentationStateSignal& reveal) {
        if (reveal.IsPresenting) Close();
    });
    menus.Subscribe(*this, [this](const auto&) { Close(); });
}

void OpenList::Open(IHudList& list) {
    // Comes before _list is set; otherwise this class's own subscription would close the new list.
    _menuOpened.Publish({});  // which closes any other
    _list = list;
}

void OpenList::Close() {
    // Emptied before HideList runs, so a nested Close finds nothing.
    if (const auto list = std::exchange(_list, nullptr).Lock()) list->HideList();
}

Task<> OpenList::MakeWayAsync(RewardContext context, CancelToken) {
    if (context.Score.Level > context.Score.PrevLevel) Close();
    co_return;
}
