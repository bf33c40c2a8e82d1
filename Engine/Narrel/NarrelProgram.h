#pragma once
#include "Narrel/NarrelValue.h"

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// The steps a dialogue is made of. A destination is a place in the same node's list; the place after the last step ends the
// dialogue. Whatever takes values takes them from the top of the stack. The binary format follows this list: add at its end.
struct NarrelStep {
    // Takes the values that fill the line's placeholders.
    struct RunLine {
        std::string LineId;
        int Substitutions = 0;
    };
    // Takes the values that fill the words' placeholders. The first word names the command.
    struct RunCommand {
        std::vector<std::string> Words;
        int Substitutions = 0;
    };
    // Takes the values that fill the option's placeholders, then whether it is available if it has a condition.
    struct AddOption {
        std::string LineId;
        int Destination = 0;
        int Substitutions = 0;
        bool HasCondition = false;
    };
    // Offers the options added so far and goes on at the destination of the chosen one.
    struct ShowOptions {};
    struct Push {
        NarrelValue Value;
    };
    struct PushVariable {
        std::string Name;
    };
    struct Pop {};
    // Takes the arguments and leaves the result.
    struct Call {
        std::string Function;
        int Arguments = 0;
    };
    // Leaves the value on the stack, so that deleting the step doesn't unbalance it.
    struct Store {
        std::string Variable;
    };
    struct Jump {
        int Destination = 0;
    };
    // Takes the condition.
    struct JumpIfFalse {
        int Destination = 0;
    };
    struct GoToNode {
        std::string Node;
    };
    struct End {};

    using Any = std::variant<RunLine, RunCommand, AddOption, ShowOptions, Push, PushVariable, Pop, Call, Store, Jump, JumpIfFalse,
                             GoToNode, End>;
};

using NarrelSteps = std::vector<NarrelStep::Any>;

struct NarrelHeader {
    std::string Key;
    std::string Value;
};

// One named piece of dialogue. Keys of headers may repeat.
struct NarrelNode {
    std::string Name;
    std::vector<NarrelHeader> Headers;
    NarrelSteps Steps;

    const std::string* FindHeader(std::string_view key) const;  // the first one's value, or null
    bool HasTag(std::string_view tag) const;                    // in any of its "tags" headers
};

struct NarrelVariable {
    std::string Name;
    NarrelValue InitialValue;
};

// A variable that is never stored: its steps leave the value on the stack whenever it is asked for.
struct NarrelSmartVariable {
    std::string Name;
    NarrelSteps Steps;
};

enum class NarrelVariableKind { Unknown, Stored, Smart };

// Compiled dialogue. Programs share their nodes, so that many can be merged without copying them.
struct NarrelProgram {
    std::string Name;
    int LanguageVersion = 1;
    std::vector<NarrelVariable> Variables;
    std::vector<NarrelSmartVariable> SmartVariables;
    std::vector<std::shared_ptr<const NarrelNode>> Nodes;

    const NarrelNode* FindNode(std::string_view name) const;
    const NarrelSmartVariable* FindSmartVariable(std::string_view name) const;
    // Nothing for a variable that the program doesn't declare.
    const NarrelValue* FindInitialValue(std::string_view name) const;
    NarrelVariableKind KindOf(std::string_view name) const;
};

// Bytes that are no dialogue program; says what is wrong with them.
struct NarrelFormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string Encode(const NarrelProgram& program);
// Checks everything that can be checked without running the program. Throws NarrelFormatError.
NarrelProgram Decode(std::string_view bytes);

// Deletes the steps for which `matches` holds. What jumped to a deleted step goes on at the next one that is left.
void DeleteSteps(NarrelNode& node, const std::function<bool(const NarrelStep::Any&)>& matches);

// Joins programs into one. The first owner of a node or variable keeps it; each later one is told to `report`.
NarrelProgram MergePrograms(const std::vector<const NarrelProgram*>& programs,
                            const std::function<void(const std::string&)>& report);
