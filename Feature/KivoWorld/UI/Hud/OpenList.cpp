#include "UI/Hud/OpenList.h"

OpenList::OpenList(IRewardPresentationDirector& director, ISubscriber<UnlockPresentationStateSignal>& reveals,
                   IPublisher<MenuOpenedSignal>& menuOpened)
    : _menuOpened(menuOpened) {
    for (const RewardStage stage : {RewardStage::Toast, RewardStage::Vignette})
        director.RegisterStage(stage, RewardStageHandler::Of<&OpenList::MakeWayAsync>(*this));
    reveals.Subscribe(*this, [this](const UnlockPresentationStateSignal& reveal) {
        if (reveal.IsPresenting) Close();
    });
}

void OpenList::Open(IHudList& list) {
    Close();
    _list = list;
    _menuOpened.Publish({});
}

void OpenList::Close() {
    if (const auto list = std::exchange(_list, nullptr).Lock()) list->HideList();
}

Task<> OpenList::MakeWayAsync(RewardContext context, CancelToken) {
    if (context.Score.Level > context.Score.PrevLevel) Close();
    co_return;
}
