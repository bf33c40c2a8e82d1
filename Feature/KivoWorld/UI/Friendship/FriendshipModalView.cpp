/*
 * Fills the list of friends and passes on clicks. Bind wires the backdrop and the exit button to
 * two events, and UpdateFriendships replaces all rows with new ones.
 */
#include "UI/Friendship/FriendshipModalView.h"

#include "Elements/Documents.h"
#include "Elements/ScrollViewElement.h"
#include "Runtime/Engine.h"

void FriendshipModalView::Bind(Element& root) {
    root.SetPicking(PickingMode::Ignore);
    _list = MandatoryQ<ScrollViewElement>(root, "friendship-list");
    const auto backdrop = MandatoryQ(root, "friendship-backdrop");
    backdrop->On<ClickEvent>(*this, [this](const ClickEvent& click) {
        // A click on something inside the backdrop arrives here too, with that child as its
        // target, and must not count.
        if (click.Target == click.Current) BackdropClicked.Raise();
    });
    MandatoryQ(*backdrop, "friendship-exit-button")->OnClick(*this, [this] { ExitClicked.Raise(); });
}

void FriendshipModalView::UpdateFriendships(const std::vector<FriendshipItemData>& friendships) {
    EnsureBound();
    _list->Clear();
    for (const auto& friendship : friendships) {
        Element& row = _list->Add(_friendshipItemDocument->Make(GetEngine().Get<Documents>().Types()));
        row.AddClass("friendship-list-item");
        // The row itself keeps its controller, so no second list has to match the rows.
        auto& controller = row.UserData.emplace<FriendshipListItemController>();
        controller.BindVisualElement(row);
        controller.BindData(friendship);
    }
}
