#include "Latchery/Viewers/FieldLabel.h"

#include "Canvas/TextLabel.h"
#include "Latchery/Text/LangTranslator.h"

void FieldLabel::Construct(FieldLabelDebugHandler* debugHandler, ILocalisedFonts* localisedFonts) {
    _debugHandler = debugHandler;
    _localisedFonts = localisedFonts;
}

void FieldLabel::OnCreated() {
    if (const auto* label = Object().Find<TextLabel>())
        _original = {label->Style(), label->GetMaterial(), label->GetColor(), label->Text()};
    if (_debugHandler) _debugHandler->DebugOverrideChanged.Subscribe(*this, [this] { SetDirty(); });
    if (_localisedFonts) _localisedFonts->RegisterFieldLabel(*this);
    OnFontsLoaded();
    FieldViewer::OnCreated();
}

void FieldLabel::OnDestroyed() {
    if (_localisedFonts) _localisedFonts->UnregisterFieldLabel(*this);
}

void FieldLabel::OnFontsLoaded() {
    SetDirty();
    auto* label = Object().Find<TextLabel>();
    if (!label || !_localisedFonts) return;
    TextStyle style = label->Style();
    style.Family = _localisedFonts->GetLocalisedFontAsset(_original.Style.Family);
    label->SetStyle(style);
    label->SetMaterial(_localisedFonts->GetLocalisedFontMaterial(_original.Material, style.Family));
}

std::string_view FieldLabel::GetFormatString() const {
    return _formatTranslation.empty() ? _format : LangTranslator::Translate(_formatTranslation, _formatTranslation);
}

void FieldLabel::PopulateUsedFields() {
    if (!GetFieldProvider()) return;
    const std::string_view format = GetFormatString();
    for (auto start = format.find('['), end = format.find(']'); start < end && end != std::string_view::npos;
         start = format.find('[', start + 1), end = format.find(']', end + 1))
        AddUsedField(format.substr(start + 1, end - start - 1));
}

void FieldLabel::UpdateAndBindFieldValues(bool isEditor) {
    if (const IFieldProvider* provider = GetFieldProvider(); !isEditor && (!provider || !provider->IsSetupValid())) return;
    _charReplacer.Clear();
    _hadInvalidValue = false;
    for (const UsedField& used : UsedFields()) {
        const FieldValue value = GetFieldValue(used.Field, isEditor);
        if (value.IsNull())
            _hadInvalidValue = true;
        else if (const auto* buffer = value.As<std::shared_ptr<const CharArray>>())
            _charReplacer.Bind(used.Field.Name(), *buffer);
        else
            _charReplacer.Bind(used.Field.Name(), value.ToString());
    }
}

void FieldLabel::Refresh(bool isEditor) {
    UpdateAndBindFieldValues(isEditor);
    auto* label = Object().Find<TextLabel>();
    if (!label) return;
    const bool hasTemplate = !GetFormatString().empty();
    const std::string& text = _charReplacer.WriteReplacedTo(_charArray.Clear(), GetFormatString()).ToString();
    if (_debugHandler) return ShowForDebugging(*label, hasTemplate ? text : _original.Text);
    if (hasTemplate && text != label->Text()) label->SetText(text);
}

void FieldLabel::ShowForDebugging(TextLabel& label, const std::string& text) const {
    label.SetColor(_debugHandler->GetDebugColor(IsLocalised(), _original.Color));
    label.SetText(_debugHandler->GetDebugOverriddenText(text, _formatTranslation));

    // Ids are long, so they may shrink to fit.
    TextStyle style = label.Style();
    style.AutoSize = _original.Style.AutoSize;
    if (_debugHandler->GetOptions().OverrideType == FieldLabelDebugHandler::TextOverrideType::ShowLocalisationId &&
        !style.AutoSize)
        style.AutoSize = TextSizeLimits{style.Size / 3, style.Size};
    label.SetStyle(style);
}
