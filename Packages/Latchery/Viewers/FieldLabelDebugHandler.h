#pragma once
#include "Maths/Color.h"
#include "Messaging/Event.h"

#include <map>
#include <string>

class FieldLabel;

// Register one in a scope to see which of its labels are localised, and how they bear longer texts.
class FieldLabelDebugHandler {
public:
    enum class TextOverrideType {
        None,
        MaxTextDynamic,  // repeats a text to the length that a translation might have
        MaxTextFixed,    // repeats it to ForceMaxTextFixedSize
        ShowLocalisationId,
    };
    struct Options {
        bool ColorUnlocalisedFields = false, ColorLocalisedFields = false;
        TextOverrideType OverrideType = TextOverrideType::None;
    };
    static constexpr int ForceMaxTextFixedSize = 100;
    static constexpr Color LocalisedColor{0, 1, 0, 1}, UnlocalisedColor{1, 0, 1, 1};

    // A registered label refreshes whenever the options change.
    void RegisterFieldLabel(FieldLabel& label);
    void UnregisterFieldLabel(FieldLabel& label);
    bool LocalisationDebugEnabled() const { return true; }  // the module always plays; only an editor would say no

    const Options& GetOptions() const { return _options; }
    void SetOptions(const Options& options);
    bool DebugTextManipulationEnabled() const { return _options.OverrideType != TextOverrideType::None; }

    Color GetDebugColor(bool isLocalised, Color own) const;
    std::string GetDebugOverriddenText(const std::string& text, const std::string& localisedKey) const;
    // Whether a template has letters or numbers outside its placeholders.
    static bool ContainsLocalisableText(std::string_view fieldText);

private:
    Options _options;
    Event<> _debugOverrideChanged;
    std::map<const FieldLabel*, Subscription> _labels;
};
