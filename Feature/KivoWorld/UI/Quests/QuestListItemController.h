/*
 * Describes what a row of the quest list shows and the controller that writes it into the row's
 * elements.
 */
#pragma once
#include "Elements/ButtonElement.h"
#include "Elements/ImageElement.h"
#include "Elements/LabelElement.h"
#include "Quest/QuestEntry.h"

// Holds a whole copy of the quest, so a row can keep it after the list it came from has been
// replaced. The accessors read through to that copy.
struct QuestItemData {
    QuestEntry Quest;
    NpcKey NextQuestNpcKey = NpcKey::None;  // where a tap on the row leads
    std::string Description;
    std::shared_ptr<const Texture> QuestGiverAvatar;
    int XpReward = 16;

    const std::string& QuestKey() const { return Quest.QuestKey; }
    QuestState State() const { return Quest.State; }
    QuestResult Result() const { return Quest.Result; }
    int RetryCount() const { return Quest.RetryCount; }
};

// One row of the quest list.
class QuestListItemController {
public:
    void BindVisualElement(const Element& row);
    // Const because it changes the elements and not the pointers to them.
    void BindData(const QuestItemData& data, const ElementOwner& owner,
                  std::function<void(const QuestItemData&)> onButtonClick) const;

private:
    std::shared_ptr<ButtonElement> _questItem;
    std::shared_ptr<LabelElement> _questText;
    std::shared_ptr<ImageElement> _questGiverIcon;
};
