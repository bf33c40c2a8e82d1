/*
 * Gives labels a debug colour and a replacement text, and tells registered labels when the options
 * change. SetOptions stores the options before raising the event, and each label then asks for its
 * colour and text when it refreshes. The check for localisable text works on the template alone
 * and decides which of the two colours applies.
 */
#include "Latchery/Viewers/FieldLabelDebugHandler.h"

#include "Latchery/Text/CharArray.h"
#include "Latchery/Viewers/FieldLabel.h"
#include "Maths/Numbers.h"
#include "Text/Trimmed.h"

#include <unicode/uchar.h>

namespace {

bool HasLetterOrNumber(std::string_view text) {
    thread_local CharArray units;  // asked at each refresh of a label, which allocates nothing
    return std::ranges::any_of(units.Clear().Write(text).Chars(),
                               [](char16_t unit) { return U_GET_GC_MASK(unit) & (U_GC_L_MASK | U_GC_N_MASK); });
}

// Short texts grow most in translation.
int LongestTranslationOf(int length) {
    // The steps aren't monotonic: 10 units give 30, but 11 give 22.
    const float factor = length <= 10   ? 3
                         : length <= 20 ? 2
                         : length <= 30 ? 1.8f
                         : length <= 50 ? 1.6f
                         : length <= 70 ? 1.4f
                                        : 1.3f;
    return RoundToInt(float(length) * factor);
}

}  // namespace

void FieldLabelDebugHandler::RegisterFieldLabel(FieldLabel& label) {
    // Registering twice thus leaves one subscription, and a label that isn't registered is passed
    // over.
    UnregisterFieldLabel(label);
    _labels[&label] = _debugOverrideChanged.Subscribe(label, [&label] { label.OnDebugOverrideChanged(); });
}

void FieldLabelDebugHandler::UnregisterFieldLabel(FieldLabel& label) {
    if (auto registered = _labels.extract(&label)) registered.mapped().Dispose();
}

void FieldLabelDebugHandler::SetOptions(const Options& options) {
    _options = options;
    _debugOverrideChanged.Raise();
}

Color FieldLabelDebugHandler::GetDebugColor(bool isLocalised, Color own) const {
    if (isLocalised) return _options.ColorLocalisedFields ? LocalisedColor : own;
    return _options.ColorUnlocalisedFields ? UnlocalisedColor : own;
}

std::string FieldLabelDebugHandler::GetDebugOverriddenText(const std::string& text, const std::string& localisedKey) const {
    if (_options.OverrideType == TextOverrideType::None) return text;
    if (_options.OverrideType == TextOverrideType::ShowLocalisationId) return Trimmed(localisedKey).empty() ? text : localisedKey;

    CharArray repeated;
    const int own = repeated.Write(text).Length();
    const int wanted =
        _options.OverrideType == TextOverrideType::MaxTextFixed ? ForceMaxTextFixedSize : LongestTranslationOf(own);
    while (repeated.Length() < wanted) repeated.Write(u' ').Write(text);
    // Cuts the last repeat: "Play" has 4 units and wants 12, so "Play Play Play" ends as "Play
    // Play Pl". A text already longer than wanted stays whole. The space makes every round grow,
    // so the loop also ends for an empty text.
    repeated.SetLength(std::max(wanted, own));
    return repeated.ToString();
}

bool FieldLabelDebugHandler::ContainsLocalisableText(std::string_view fieldText) {
    while (true) {
        const auto start = fieldText.find('['), end = fieldText.find(']');
        // Without a complete pair of brackets the rest counts as plain text, so "Level [Level" is
        // localisable.
        if (start == std::string_view::npos || end == std::string_view::npos) return HasLetterOrNumber(fieldText);
        if (HasLetterOrNumber(fieldText.substr(0, start))) return true;
        if (end < start) return false;
        // In "[a [b]" the second bracket opens before the first is closed. If there is no second
        // one, find gives npos, which is never below end.
        if (fieldText.find('[', start + 1) < end) return true;  // not a placeholder after all
        fieldText.remove_prefix(end + 1);
    }
}
