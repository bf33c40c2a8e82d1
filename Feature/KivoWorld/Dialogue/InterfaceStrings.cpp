#include "Dialogue/InterfaceStrings.h"

#include "Assets/Assets.h"
#include "Narrel/NarrelCompiler.h"

#include <fmt/ranges.h>

NarrelProjectRef InterfaceStrings::Load(const Assets& assets, const std::string& path) {
    NarrelCompiler compiler({.Commands = {}, .Functions = {{"learning_language", {{}, NarrelKind::Text}}}, .Variables = {}});
    compiler.Add("interface", assets.PathOf(path), assets.ReadBytes(path));
    auto day = compiler.Compile();
    if (!day.Problems.empty()) throw AssetError(fmt::format("{}", fmt::join(day.Problems, "\n")));

    auto project = std::make_shared<NarrelProject>();
    project->Name = "interface";
    project->Program = std::make_shared<NarrelProgram>(std::move(day.Programs.at(0)));
    project->BaseLocalization = std::make_shared<NarrelTexts>(NarrelTexts{"interface", {day.Texts.begin(), day.Texts.end()}});
    project->LineTags = std::make_shared<NarrelLineTags>(day.Tags.begin(), day.Tags.end());
    return project;
}
