#pragma once
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "WorldLevel/IRewardPresentationDirector.h"
#include "WorldLevel/WorldLevelSignals.h"

// A list that opens with a button of the HUD: the quests or the friends.
class IHudList {
public:
    virtual ~IHudList() = default;
    virtual void HideList() = 0;
};

// Which of the lists is open. Only one is at a time, and it closes when the way out opens, or a level-up or a reveal takes the
// screen.
class OpenList final : public Living {
public:
    OpenList(IRewardPresentationDirector& director, ISubscriber<UnlockPresentationStateSignal>& reveals,
             IPublisher<MenuOpenedSignal>& menuOpened, ISubscriber<MenuOpenedSignal>& menus);

    bool IsAny() const { return bool(_list); }
    bool Is(const IHudList& list) const { return _list && &*_list == &list; }
    // The list shows itself.
    void Open(IHudList& list);
    void Close();

private:
    Task<> MakeWayAsync(RewardContext context, CancelToken token);

    IPublisher<MenuOpenedSignal>& _menuOpened;
    Ref<IHudList> _list;
};
