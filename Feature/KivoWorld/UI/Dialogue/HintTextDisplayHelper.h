// Turns the pieces of a hinted line into elements for a container that wraps its children.
#pragma once
#include "UI/Dialogue/HintTextLayout.h"
#include "UI/Dialogue/HintableText.h"

struct HintTextDisplayHelper {
    // Each cluster stays on one line. The handler is called only while its owner is alive.
    static std::vector<std::shared_ptr<Element>> ClusterHintedText(const std::vector<HintSpannedText>& atoms,
                                                                   const ElementOwner& owner,
                                                                   const HintableText::HintHandler& hintClicked,
                                                                   const std::string& textStyle = "text-paragraph");
};
