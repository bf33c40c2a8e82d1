/*
 * Carries one friend's data into the elements of a row: BindVisualElement looks the elements up
 * once, and BindData fills them.
 */
#pragma once
#include "Elements/ImageElement.h"
#include "Elements/LabelElement.h"
#include "UI/VisualElementExtensions.h"

struct FriendshipItemData {
    std::string DisplayName;
    int Score = 0;
    std::shared_ptr<const Texture> NpcAvatar;
};

// One row of the list of friends.
class FriendshipListItemController {
public:
    // Has to run before BindData, which uses the three elements without a check.
    void BindVisualElement(const Element& row) {
        _icon = MandatoryQ<ImageElement>(row, "friendship-npc-icon");
        _name = MandatoryQ<LabelElement>(row, "friendship-npc-name");
        _score = MandatoryQ<LabelElement>(row, "friendship-score");
    }
    // Changes only the elements, not the controller, so it is const.
    void BindData(const FriendshipItemData& data) const {
        _icon->SetImage(data.NpcAvatar);
        _name->SetText(data.DisplayName);
        _score->SetText(std::to_string(data.Score));
    }

private:
    std::shared_ptr<ImageElement> _icon;
    std::shared_ptr<LabelElement> _name, _score;
};
