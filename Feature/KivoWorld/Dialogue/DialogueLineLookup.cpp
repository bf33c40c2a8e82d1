/*
 * Finds the text and tags of a line by its id across the registered projects. The first project
 * whose base localization has the id owns the line; its base text is used unless the language of
 * the line calls for a translation and one is found. GetLocalizedLine wraps TryGetLocalizedLine
 * and logs the failures that the latter reports only by returning false.
 */
#include "Dialogue/DialogueLineLookup.h"

#include "Dialogue/DialogueConstants.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Foundation/KivoWorldLog.h"
#include "Language/LanguageManager.h"

#include <algorithm>

#include <fmt/format.h>

// Both "a1" and "line:a1" become "line:a1", the form used for all lookups here.
std::string DialogueLineLookup::CanonicalLineId(const std::string& lineId) {
    return lineId.starts_with("line:") ? lineId : "line:" + lineId;
}

LocalizedDialogueLine DialogueLineLookup::GetLocalizedLine(const std::string& lineId) {
    LocalizedDialogueLine line;
    if (TryGetLocalizedLine(lineId, line)) return line;
    if (lineId.empty())
        KivoWorldLog.Error("Encountered null or empty line ID");
    else
        KivoWorldLog.Error(fmt::format("Failed to locate base localization ({})", CanonicalLineId(lineId)));
    return {};
}

bool DialogueLineLookup::TryGetLocalizedLine(const std::string& lineId, LocalizedDialogueLine& line) {
    // Reset first, so a failed lookup leaves no text or tags of an earlier line.
    line = {};
    if (lineId.empty()) return false;
    const auto id = CanonicalLineId(lineId);
    const auto& projects = _registry.Projects();
    const auto owner = std::ranges::find_if(
        projects, [&](const auto& project) { return project->BaseLocalization && project->BaseLocalization->Find(id); });
    if (owner == projects.end()) return false;

    const auto& project = **owner;
    // Can't be null, since find_if chose this project by the same lookup.
    const auto& baseText = *project.BaseLocalization->Find(id);
    if (project.LineTags)
        if (const auto tags = project.LineTags->find(id); tags != project.LineTags->end()) line.Metadata = tags->second;
    const auto hasTag = [&](const char* tag) { return std::ranges::find(line.Metadata, tag) != line.Metadata.end(); };

    // Set before the language is chosen, so each later exit without a translation still returns
    // the base text.
    line.Text = baseText;
    // A resolved table needs no translation, but an empty text in it still goes on to the
    // localizations.
    const bool isResolved =
        project.BaseLocalization->Name == DialogueConstants::ResolvedBaseLocalizationName && !baseText.empty();
    if (isResolved || hasTag(DialogueTags::NoTranslate)) return true;

    const auto localeKey =
        hasTag(DialogueTags::FromLanguage) ? _languageManager.FromLocaleKey() : _languageManager.LearningLocaleKey();
    const auto localization = project.Localizations.find(localeKey);
    if (localization == project.Localizations.end()) {
        // A project with no localizations at all is not an error and keeps its base text quietly.
        if (!project.Localizations.empty()) KivoWorldLog.Error(fmt::format("Failed to locate localization ({})", localeKey));
        return true;
    }
    const auto* text = localization->second->Find(id);
    if (text && !text->empty())
        line.Text = *text;
    else
        KivoWorldLog.Error(fmt::format("Failed to locate localized string ({}) in localization ({})", id, localeKey));
    return true;
}
