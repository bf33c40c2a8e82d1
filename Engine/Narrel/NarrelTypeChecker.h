#pragma once
#include "Narrel/NarrelProgram.h"
#include "Narrel/NarrelVocabulary.h"

// Compares what a script names with a vocabulary. Every check throws NarrelScriptError. A place is "file:line"; it is kept for
// the lines that a value needs, which can be looked for only when all scripts are compiled.
class NarrelTypeChecker {
public:
    using TypeCheck = std::function<void(std::string_view value)>;

    NarrelTypeChecker(const NarrelVocabulary& vocabulary, std::map<std::string, TypeCheck> checks);
    NarrelTypeChecker(const NarrelTypeChecker&) = delete;
    void AddType(std::string type, TypeCheck check) { _checks[std::move(type)] = std::move(check); }

    void Check(const std::string& type, std::string_view value, const std::string& place);
    void CheckHeader(const NarrelHeader& header, const std::string& place);
    void CheckLineTag(const std::string& tag, const std::string& place);
    void CheckCommand(const NarrelStep::RunCommand& command, const std::string& place);
    void CheckCalls(std::span<const NarrelStep::Any> expression, const std::string& place);
    void CheckVariable(const std::string& name) const;
    void CheckNeededHeaders(const NarrelNode& node) const;

    // Empty for a node whose options are said by the learner.
    std::string OptionTypeOf(const NarrelNode& node) const;
    // By line id, the first place that needs the line.
    const std::map<std::string, std::string>& NeededLines() const { return _neededLines; }

private:
    const NarrelVocabulary& _vocabulary;
    std::map<std::string, TypeCheck> _checks;
    std::map<std::string, std::string> _neededLines;
};
