/*
 * Shows and hides the list and holds the template of its rows. It only reports clicks as events;
 * whoever subscribes decides whether to close.
 */
#pragma once
#include "Messaging/Event.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Friendship/FriendshipListItemController.h"

// The list of the characters whom the learner has befriended.
class FriendshipModalView final : public AbstractDocumentView {
public:
    Event<> BackdropClicked, ExitClicked;

    void Show() { Root().SetDisplayed(true); }
    void Hide() { Root().SetDisplayed(false); }
    void UpdateFriendships(const std::vector<FriendshipItemData>& friendships);

protected:
    void Bind(Element& root) override;

private:
    // Serialised below, so it is set from data; UpdateFriendships makes each row from it.
    Asset<ElementTemplate> _friendshipItemDocument;
    std::shared_ptr<Element> _list;

public:
    using Serialised = Members<FriendshipModalView, &FriendshipModalView::_friendshipItemDocument>;
};
