/*
 * Compiles the interface's script and its translations into one dialogue project. Load compiles
 * the base script first, because each translation is checked against its lines and laid over a
 * copy of them, and then fills in texts for every language and level.
 */
#include "Dialogue/InterfaceStrings.h"

#include "Assets/Assets.h"
#include "Language/LanguageCode.h"
#include "Narrel/NarrelCompiler.h"
#include "Records/EnumNames.h"

#include <filesystem>

#include <fmt/ranges.h>

namespace {

NarrelDay CompileStrings(const Assets& assets, const std::string& path) {
    NarrelCompiler compiler({.Functions = {{"learning_language", {{}, NarrelKind::Text}}}});
    compiler.Add("interface", assets.PathOf(path), assets.ReadBytes(path));
    auto day = compiler.Compile();
    // All problems go into one error, a line for each.
    if (!day.Problems.empty()) throw AssetError(fmt::format("{}", fmt::join(day.Problems, "\n")));
    return day;
}

std::shared_ptr<const NarrelTexts> Translated(const NarrelTexts& base, const NarrelDay& translation) {
    auto texts = std::make_shared<NarrelTexts>(base);
    for (const auto& [id, text] : translation.Texts) {
        // A translation may leave lines out, but not add any.
        if (!base.Find(id)) throw AssetError(fmt::format("{}: the interface has no line '{}'", translation.Places.at(id), id));
        texts->Entries[id] = text;
    }
    return texts;
}

}  // namespace

NarrelProjectRef InterfaceStrings::Load(const Assets& assets, const std::string& path) {
    auto day = CompileStrings(assets, path);
    const auto base = std::make_shared<const NarrelTexts>(NarrelTexts{"interface", {day.Texts.begin(), day.Texts.end()}});

    auto project = std::make_shared<NarrelProject>();
    project->Name = "interface";
    project->Program = std::make_shared<NarrelProgram>(std::move(day.Programs.at(0)));
    project->BaseLocalization = base;
    project->LineTags = std::make_shared<NarrelLineTags>(day.Tags.begin(), day.Tags.end());

    // Every locale gets an entry, for the line lookup reports a missing one as an error.
    for (const auto language : EnumValues<LanguageCode>()) {
        const auto tag = LanguageCodeExtensions::ToLowerTag(language);
        // The tag becomes part of the extension: with fr, World/InterfaceStrings.narrel turns into
        // World/InterfaceStrings.fr.narrel.
        const std::string file = std::filesystem::path(path).replace_extension(tag + ".narrel");
        // Without a translation file the language shares the base texts, and all levels of a
        // language point to the same texts.
        const auto texts = assets.Has(file) ? Translated(*base, CompileStrings(assets, file)) : base;
        for (const auto level : EnumValues<LanguageLevel>())
            project->Localizations[fmt::format("{}-{}", tag, EnumName(level))] = texts;
    }
    return project;
}
