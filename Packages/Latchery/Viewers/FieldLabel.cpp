/*
 * Fills a template with field values and shows it in the TextLabel of the same object. The
 * template's placeholders decide which fields the base class watches. A refresh binds their values
 * to the replacer and then writes the text, which goes straight to the label or, with a debug
 * handler, through DebugRefresh. Font, colour and text size are cached at creation, so that
 * localising and debugging start from the authored look each time.
 */
#include "Latchery/Viewers/FieldLabel.h"

#include "Canvas/TextLabel.h"
#include "Latchery/Text/LangTranslator.h"

void FieldLabel::Construct(FieldLabelDebugHandler* debugHandler, ILocalisedFonts* localisedFonts) {
    _debugHandler = debugHandler;
    _localisedFonts = localisedFonts;
}

void FieldLabel::OnCreated() {
    if (const auto* label = Object().Find<TextLabel>()) {
        // Taken before OnFontsLoaded below, since SetupLocalisedFont overwrites both on the label
        // and looks up from these originals.
        _runtimeCache = {label->Style().Family, label->GetMaterial()};
        _runtimeDebugCache = {label->GetColor(), label->Text(), label->Style().AutoSize};
    }
    if (_debugHandler) _debugHandler->RegisterFieldLabel(*this);
    if (_localisedFonts) _localisedFonts->RegisterFieldLabel(*this);
    OnFontsLoaded();
    FieldViewer::OnCreated();
}

void FieldLabel::OnDestroyed() {
    // The handler's subscription holds a reference to this label, so it must end before the label
    // does.
    if (_debugHandler) _debugHandler->UnregisterFieldLabel(*this);
    if (_localisedFonts) _localisedFonts->UnregisterFieldLabel(*this);
}

void FieldLabel::Reset() {
    const auto* label = Object().Find<TextLabel>();
    _format = label ? label->Text() : "";
}

void FieldLabel::OnValidate() {
    if (!_formatTranslation.empty()) _format.clear();
    FieldViewer::OnValidate();
}

void FieldLabel::OnFontsLoaded() {
    SetupLocalisedFont();
    SetDirty();
}

void FieldLabel::SetupLocalisedFont() {
    auto* label = Object().Find<TextLabel>();
    if (!label || !_localisedFonts) return;
    TextStyle style = label->Style();
    style.Family = _localisedFonts->GetLocalisedFontAsset(_runtimeCache.OriginalFontAsset);
    label->SetStyle(style);
    label->SetMaterial(_localisedFonts->GetLocalisedFontMaterial(_runtimeCache.OriginalFontMaterial, style.Family));
}

void FieldLabel::CheckAndSetLocalisation() {
    // "[Level]/[Max]" counts as localised, "Level [Level]" doesn't.
    SetLocalised(!_formatTranslation.empty() || !FieldLabelDebugHandler::ContainsLocalisableText(_format));
}

std::string_view FieldLabel::GetFormatString() const {
    // The fallback is the id itself, so either way the result views a member string and holds
    // until that changes.
    return _formatTranslation.empty() ? _format : LangTranslator::Translate(_formatTranslation, _formatTranslation);
}

void FieldLabel::PopulateUsedFields() {
    if (!GetFieldProvider()) return;
    std::string_view format = GetFormatString();
    while (const auto place = CharReplacer::FindPlaceholder(format)) {
        AddUsedField(place->Key);
        // End counts from the start of the shortened view. A field that is named twice is added
        // once, as AddUsedField skips known keys.
        format.remove_prefix(place->End);
    }
}

void FieldLabel::UpdateAndBindFieldValues(bool isEditor) {
    // Returns before Clear, so the old bindings survive, and Refresh then writes the label from
    // those.
    if (const IFieldProvider* provider = GetFieldProvider(); !isEditor && (!provider || !provider->IsSetupValid())) return;
    _charReplacer.Clear();
    _hadInvalidValue = false;
    for (const UsedField& used : UsedFields()) {
        const FieldValue value = GetFieldValue(used.Field, isEditor);
        // One null is enough to make the next change of a used field refresh at once instead of in
        // LateUpdate.
        if (value.IsNull()) _hadInvalidValue = true;
        BindFieldValue(_charReplacer, used.Field, value);
    }
}

void FieldLabel::BindFieldValue(CharReplacer& charReplacer, const FieldKey& key, const FieldValue& value) {
    if (value.IsNull() || !key.IsValid()) return;
    if (const auto* buffer = value.As<std::shared_ptr<const CharArray>>())
        charReplacer.Bind(key.Name(), *buffer);
    else
        charReplacer.Bind(key.Name(), value.ToString());
}

void FieldLabel::Refresh(bool isEditor) {
    UpdateAndBindFieldValues(isEditor);
    UpdateLabel();
}

void FieldLabel::UpdateLabel() {
    auto* label = Object().Find<TextLabel>();
    if (!label) return;
    CheckAndSetLocalisation();
    if (!GetFormatString().empty()) {
        const std::string& text = _charReplacer.WriteReplacedTo(_charArray.Clear(), GetFormatString()).ToString();
        // With a debug handler the text is only stored here, for DebugRefresh to write. An empty
        // template stores nothing, so the text cached at creation goes on showing.
        if (LocalisationDebugEnabled())
            _runtimeDebugCache.LastValidString = text;
        else if (text != label->Text())
            label->SetText(text);
    }
    if (LocalisationDebugEnabled()) DebugRefresh(*label);
}

void FieldLabel::DebugRefresh(TextLabel& label) const {
    label.SetColor(_debugHandler->GetDebugColor(IsLocalised(), _runtimeDebugCache.LastValidColor));
    label.SetText(_debugHandler->GetDebugOverriddenText(_runtimeDebugCache.LastValidString, _formatTranslation));

    // Ids are long, so they may shrink to fit.
    TextStyle style = label.Style();
    // Put back first, or limits set for an earlier option would outlast it. A label of size 30
    // without limits of its own then gets 10 to 30.
    style.AutoSize = _runtimeDebugCache.AutoSize;
    if (_debugHandler->GetOptions().OverrideType == FieldLabelDebugHandler::TextOverrideType::ShowLocalisationId &&
        !style.AutoSize)
        style.AutoSize = TextSizeLimits{style.Size / 3, style.Size};
    label.SetStyle(style);
}
