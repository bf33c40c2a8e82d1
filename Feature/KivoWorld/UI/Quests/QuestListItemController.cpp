/*
 * Fills one row of the quest list. BindVisualElement finds the elements and must come first, as
 * BindData uses them unchecked to write the text, the picture, the tap handler and the state
 * classes.
 */
#include "UI/Quests/QuestListItemController.h"

#include "UI/VisualElementExtensions.h"

void QuestListItemController::BindVisualElement(const Element& row) {
    _questItem = MandatoryQ<ButtonElement>(row, "quest-item");
    _questText = MandatoryQ<LabelElement>(row, "quest-text");
    _questGiverIcon = MandatoryQ<ImageElement>(row, "quest-giver-icon");
}

void QuestListItemController::BindData(const QuestItemData& data, const ElementOwner& owner,
                                       std::function<void(const QuestItemData&)> onButtonClick) const {
    // Refuses a value outside the enumeration, such as a number cast to it, before any element is
    // touched.
    if (data.State() < QuestState::None || data.State() > QuestState::Completed)
        throw std::out_of_range("Unknown quest state " + std::to_string(int(data.State())));
    _questText->SetText(data.Description);
    _questGiverIcon->SetImage(data.QuestGiverAvatar);
    // The handler owns copies of the data and the callback, since the caller's item may be gone
    // when the tap comes.
    _questItem->OnClick(owner, [data, onButtonClick = std::move(onButtonClick)] { onButtonClick(data); });

    const bool isOver = data.State() == QuestState::Completed, hasFailed = data.Result() == QuestResult::Failed;
    _questItem->EnableClass("quest-item--retry", data.Quest.IsRetrying());
    _questItem->EnableClass("quest-item--active", data.State() == QuestState::Accepted);
    // Failure wins: a quest that is over and failed gets only the failed class of these two.
    _questItem->EnableClass("quest-item--completed", isOver && !hasFailed);
    _questItem->EnableClass("quest-item--failed", hasFailed);
    _questItem->SetEnabled(!isOver);
}
