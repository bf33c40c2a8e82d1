#include "UI/PropLabel/PropLabelView.h"

#include "Elements/Document.h"
#include "Elements/ScheduledItem.h"
#include "Scene/SceneObject.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr std::string_view ShownClass = "prop-label--shown";
constexpr std::string_view InstantClass = "prop-label--instant";  // switches the transitions off

}  // namespace

void PropLabelView::OnCreated() {
    Element& root = Object().Find<Document>()->Root();
    root.SetPicking(PickingMode::Ignore);
    _label = MandatoryQ(root, "prop-label");
    _text = MandatoryQ(*_label, "prop-label-text");
    _hintPopup = MandatoryQ<HintPopup>(root, "hint-popup");
    _popIn = _label->Schedule(*this, [this] {
        _label->RemoveClass(InstantClass);
        _label->AddClass(ShownClass);
    });
}

void PropLabelView::SetContent(const std::vector<HintSpannedText>& atoms) {
    HideHint();
    _text->Clear();
    const auto showHint = [this](const Rect& word, const std::string& hint) {
        _hintPopup->Show(word.Centre().x, word.Max().y, hint);
    };
    for (const auto& cluster : HintTextDisplayHelper::ClusterHintedText(atoms, *this, showHint)) _text->Add(cluster);
}

void PropLabelView::Show() {
    _label->AddClass(InstantClass);
    _label->RemoveClass(ShownClass);
    _popIn->Once();
}

void PropLabelView::Hide(bool immediate) {
    _popIn->Pause();
    HideHint();
    _label->EnableClass(InstantClass, immediate);
    _label->RemoveClass(ShownClass);
}

void PropLabelView::SetScreenPosition(Vector2 panelPosition) {
    if (IsHintOpen() && glm::distance(panelPosition, _screenPosition) > 1) HideHint();
    _screenPosition = panelPosition;
    SetPixelAlignedPosition(*_label, panelPosition);
}

bool PropLabelView::IsHintOpen() const { return _hintPopup->IsShowing(); }

void PropLabelView::HideHint() { _hintPopup->Hide(); }

Panel* PropLabelView::GetPanel() const { return _label->GetPanel(); }
