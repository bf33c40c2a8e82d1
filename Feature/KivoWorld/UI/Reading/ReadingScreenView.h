#pragma once
#include "Reading/IReadingScreenView.h"
#include "UI/AbstractDocumentView.h"
#include "UI/PendingAction.h"

class HintPopup;
class ScrollViewElement;

// A sheet of paper with a title, lines and a signature, all with hints. The kind of reading decides how the paper looks.
class ReadingScreenView final : public AbstractDocumentView, public IReadingScreenView {
public:
    void Show(const ReadingDocument& document) override;
    void Hide() override;
    Task<> WaitForCloseAsync(CancelToken token) override;

protected:
    void Bind(Element& root) override;

private:
    void SetPaper(const std::string& readingType);

    std::shared_ptr<Element> _paper, _title, _body, _signature;
    std::shared_ptr<ScrollViewElement> _content;
    std::shared_ptr<HintPopup> _hintPopup;
    std::shared_ptr<ScheduledItem> _enter;

    PendingAction<> _close;
    std::string _paperVariantClass;
};
