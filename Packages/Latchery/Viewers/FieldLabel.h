#pragma once
#include "Latchery/Text/CharReplacer.h"
#include "Latchery/Viewers/FieldLabelDebugHandler.h"
#include "Latchery/Viewers/FieldViewer.h"
#include "Text/TextStyle.h"

class FieldLabel;
class Material;
class TextLabel;

// Register one in a scope to give its labels the fonts of a language. A font is named by its family.
struct ILocalisedFonts {
    virtual ~ILocalisedFonts() = default;
    virtual std::string GetLocalisedFontAsset(const std::string& currentFontAsset) = 0;
    virtual std::shared_ptr<Material> GetLocalisedFontMaterial(const std::shared_ptr<Material>& currentMaterial,
                                                               const std::string& forFontAsset) = 0;
    virtual void RegisterFieldLabel(FieldLabel& label) = 0;
    virtual void UnregisterFieldLabel(FieldLabel& label) = 0;
};

// The font of a label as it was authored, from which each localised one is looked up.
struct FieldLabelRuntimeCache {
    std::string OriginalFontAsset;
    std::shared_ptr<Material> OriginalFontMaterial;
    bool Localised = false;
};

// What a label shows when no debug option changes it.
struct FieldLabelRuntimeDebugCache {
    Color LastValidColor;
    std::string LastValidString;
    std::optional<TextSizeLimits> AutoSize;
};

// Writes a template with fields in square brackets into its object's TextLabel: "Level [Level]".
// A field without a value stays as it is written, and a provider without data leaves the last values standing.
class FieldLabel final : public FieldViewer {
public:
    void Construct(FieldLabelDebugHandler* debugHandler, ILocalisedFonts* localisedFonts);

    std::string_view GetFormatString() const;
    void Refresh(bool isEditor) override;
    // The two halves of a refresh: reading the fields, and writing the text.
    void UpdateAndBindFieldValues(bool isEditor);
    void UpdateLabel();
    static void BindFieldValue(CharReplacer& charReplacer, const FieldKey& key, const FieldValue& value);

    // A label is localised if its template has no words of its own. Each refresh checks that again.
    bool IsLocalised() const { return _runtimeCache.Localised; }
    void SetLocalised(bool localised) { _runtimeCache.Localised = localised; }
    void CheckAndSetLocalisation();

    // For the fonts service and the debug handler.
    void SetupLocalisedFont();
    void OnFontsLoaded();
    void OnDebugOverrideChanged() { SetDirty(); }
    bool LocalisationDebugEnabled() const { return _debugHandler && _debugHandler->LocalisationDebugEnabled(); }

    // For editing tools. Reset makes the label's present text the template.
    void Reset();
    void RefreshEditor() { Refresh(true); }
    void OnValidate() override;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void PopulateUsedFields() override;
    bool NeedsImmediateRefreshOnDirty() const override { return _hadInvalidValue; }
    void DebugRefresh(TextLabel& label) const;

    std::string _format;
    std::string _formatTranslation;  // an id, which takes the place of the format

    FieldLabelDebugHandler* _debugHandler = nullptr;
    ILocalisedFonts* _localisedFonts = nullptr;
    CharReplacer _charReplacer;
    CharArray _charArray;
    FieldLabelRuntimeCache _runtimeCache;
    FieldLabelRuntimeDebugCache _runtimeDebugCache;
    bool _hadInvalidValue = false;

public:
    using Serialised = Extends<FieldLabel, FieldViewer, &FieldLabel::_format, &FieldLabel::_formatTranslation>;
};
