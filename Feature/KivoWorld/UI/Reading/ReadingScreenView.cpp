/*
 * Lays a reading document out on a sheet of paper and reports when the learner closes it. Show
 * refills the same elements for each document, so it first resets whatever the last one left
 * behind. The back and done buttons both resolve _close, which is what WaitForCloseAsync waits on.
 */
#include "UI/Reading/ReadingScreenView.h"

#include "Elements/ScheduledItem.h"
#include "Elements/ScrollViewElement.h"
#include "UI/Components/JuicyButton.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Dialogue/HintPopup.h"

namespace {

// Any other kind of reading is shown as a note.
constexpr std::string_view PaperVariants[] = {"letter",   "sign",   "list", "diary", "newspaper",
                                              "magazine", "poster", "menu", "recipe"};

}  // namespace

void ReadingScreenView::Bind(Element& root) {
    _paper = MandatoryQ(root, "reading-paper");
    _content = MandatoryQ<ScrollViewElement>(root, "reading-content");
    _title = MandatoryQ(root, "reading-title");
    _body = MandatoryQ(root, "reading-body");
    _signature = MandatoryQ(root, "reading-signature");
    _hintPopup = MandatoryQ<HintPopup>(root, "hint-popup");
    _hintPopup->HideOnPressIn(root);
    _enter = root.Schedule(*this, [this] { Root().RemoveClass("reading--entering"); });

    // The root lets taps through and the backdrop catches them, so what lies behind cannot be
    // tapped while the screen is displayed.
    root.SetPicking(PickingMode::Ignore);
    MandatoryQ(root, "reading-backdrop")->SetPicking(PickingMode::Position);
    MandatoryQ<MenuTopBar>(root, "reading-top-bar")->BackClicked.Subscribe(*this, [this] { _close.Resolve(); });
    MandatoryQ<JuicyButton>(root, "reading-done-button")->Clicked.Subscribe(*this, [this] { _close.Resolve(); });
    root.SetDisplayed(false);
}

void ReadingScreenView::Show(const ReadingDocument& document) {
    EnsureBound();
    _hintPopup->Hide();
    // The scroll position would otherwise carry over from the previous document.
    _content->SetOffset(0);
    SetPaper(document.ReadingType);

    _hintPopup->Fill(*_title, document.Title, "text-h1");
    _hintPopup->Fill(*_signature, document.Signature, "text-caption1");
    _body->Clear();
    for (const auto& line : document.BodyLines) {
        const auto row = _body->AddNew();
        row->AddClass("reading-line");
        _hintPopup->Fill(*row, line.HintSpannedTexts);
    }
    // An empty body is taken out of the layout, so that it claims no space between title and
    // signature.
    _body->SetDisplayed(!document.BodyLines.empty());

    // Judged by what Fill actually put into the title. A document without a title but with two
    // lines is only untitled, while signature-only also needs the lines to be missing.
    const bool isUntitled = _title->ChildCount() == 0;
    _paper->EnableClass("reading-paper--untitled", isUntitled);
    _paper->EnableClass("reading-paper--signature-only", isUntitled && document.BodyLines.empty());
    Root().SetDisplayed(true);
    Root().AddClass("reading--entering");
    // Takes the class off again later, so the sheet is first styled as entering and then changes
    // to its normal look.
    _enter->Once();
}

void ReadingScreenView::SetPaper(const std::string& readingType) {
    const bool isKnown = std::ranges::find(PaperVariants, readingType) != std::end(PaperVariants);
    // The old variant must go first, or two paper styles would apply at once.
    _paper->RemoveClass(_paperVariantClass);
    // "recipe" gives reading-paper--recipe, while an unlisted "postcard" gives
    // reading-paper--note.
    _paperVariantClass = "reading-paper--" + (isKnown ? readingType : "note");
    _paper->AddClass(_paperVariantClass);
}

void ReadingScreenView::Hide() {
    Root().SetDisplayed(false);
    _hintPopup->Hide();
    _close.Clear();
}

Task<> ReadingScreenView::WaitForCloseAsync(CancelToken token) {
    // The buttons that resolve _close are wired in Bind, so waiting on an unbound view would have
    // nothing to end it.
    EnsureBound();
    return _close.WaitAsync(token);
}
