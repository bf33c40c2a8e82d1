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

// Writes a template with fields in square brackets into its object's TextLabel: "Level [Level]".
// A field without a value stays as it is written, and a provider without data leaves the last values standing.
class FieldLabel final : public FieldViewer {
public:
    void Construct(FieldLabelDebugHandler* debugHandler, ILocalisedFonts* localisedFonts);

    std::string_view GetFormatString() const;
    bool IsLocalised() const {
        return !FieldLabelDebugHandler::ContainsLocalisableText(_formatTranslation.empty() ? _format : "");
    }
    // For the fonts service.
    void OnFontsLoaded();

    void Refresh(bool isEditor) override;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    // The text label as it was authored.
    struct Original {
        TextStyle Style;
        std::shared_ptr<::Material> Material;
        ::Color Color;
        std::string Text;
    };

    void PopulateUsedFields() override;
    bool NeedsImmediateRefreshOnDirty() const override { return _hadInvalidValue; }
    void UpdateAndBindFieldValues(bool isEditor);
    void ShowForDebugging(TextLabel& label, const std::string& text) const;

    std::string _format;
    std::string _formatTranslation;  // an id, which takes the place of the format

    FieldLabelDebugHandler* _debugHandler = nullptr;
    ILocalisedFonts* _localisedFonts = nullptr;
    CharReplacer _charReplacer;
    CharArray _charArray;
    Original _original;
    bool _hadInvalidValue = false;

public:
    using Serialised = Extends<FieldLabel, FieldViewer, &FieldLabel::_format, &FieldLabel::_formatTranslation>;
};
