#pragma once
#include "Dialogue/IDialogueLineLookup.h"
#include "UI/AbstractDocumentView.h"

#include <map>

// Gives a document's fixed labels and buttons their texts in the learner's language.
class LocalizedTexts final : public AbstractDocumentView {
public:
    void Construct(IDialogueLineLookup& lineLookup) { _lineLookup = &lineLookup; }

protected:
    void Bind(Element& root) override {
        for (const auto& [name, lineId] : _lineIds)
            MandatoryQ(root, name)->SetAttribute("text", _lineLookup->GetLocalizedLine(lineId).Text);
    }

private:
    std::map<std::string, std::string> _lineIds;  // by the element's name
    IDialogueLineLookup* _lineLookup = nullptr;

public:
    using Serialised = Members<LocalizedTexts, &LocalizedTexts::_lineIds>;
};
