#pragma once
#include "Elements/Element.h"
#include "Messaging/Event.h"

// The card of one answer. Its words open their hints, so a button beside them chooses it.
class DialogueOptionView final : public Element {
public:
    DialogueOptionView();

    void BindData(const std::vector<std::shared_ptr<Element>>& hintClusters);

    Event<> OptionClicked;

private:
    std::shared_ptr<Element> _optionText;
};
