/*
 * Compiles a script in memory and wraps the resulting program, texts and tags as a project that a
 * registry can take.
 */
#pragma once
#include "Dialogue/NarrelProjectRegistry.h"
#include "Narrel/NarrelCompiler.h"

#include <gmock/gmock.h>

// A test's own script as a dialogue project, whose lines need no hints.
inline NarrelProjectRef ScriptProject(const std::string& name, std::string_view script) {
    NarrelCompiler compiler({.Commands = {{"flashcard_round", {{"translate"}, 1}}}, .Functions = {}, .Variables = {}});
    compiler.Add(name, name, script);
    auto day = compiler.Compile();
    EXPECT_THAT(day.Problems, testing::IsEmpty());
    // Adds to the tags a line already has, or starts its entry.
    for (const auto& [lineId, text] : day.Texts) day.Tags[lineId].emplace_back("no_translate");

    const auto project = std::make_shared<NarrelProject>();
    project->Name = name;
    // Uses the first program. A script that yields none throws here, because EXPECT_THAT above
    // doesn't stop the function.
    project->Program = std::make_shared<NarrelProgram>(day.Programs.at(0));
    project->BaseLocalization = std::make_shared<NarrelTexts>(NarrelTexts{"resolved", {day.Texts.begin(), day.Texts.end()}});
    project->LineTags = std::make_shared<NarrelLineTags>(day.Tags.begin(), day.Tags.end());
    return project;
}
