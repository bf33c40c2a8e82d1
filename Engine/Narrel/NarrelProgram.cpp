/*
 * Finds the parts of a compiled dialogue by name, and rebuilds step lists and whole programs. The
 * lookups scan in order and return a pointer into the searched object, or null, so a result lasts
 * no longer than the element it points to. Deleting steps and merging build a new list beside the
 * old one, because places and names must be compared with the old state until the end.
 */
#include "Narrel/NarrelProgram.h"

#include "Narrel/NarrelText.h"

#include <algorithm>
#include <unordered_set>

namespace {

// Where a jump, a branch or an option goes; nothing for other steps.
int* DestinationOf(NarrelStep::Any& step) {
    return std::visit(
        [](auto& held) -> int* {
            // Decided at compile time for each kind of step, so a new kind with a Destination
            // member is renumbered by DeleteSteps without a change here.
            if constexpr (requires { held.Destination; }) return &held.Destination;
            return nullptr;
        },
        step);
}

template <class Items>
auto FindByName(const Items& items, std::string_view name) {
    // The spelled-out return type keeps the projection from copying each name.
    const auto found = std::ranges::find(items, name, [](const auto& item) -> const std::string& { return item.Name; });
    return found == items.end() ? nullptr : &*found;
}

}  // namespace

const std::string* NarrelNode::FindHeader(std::string_view key) const {
    const auto found = std::ranges::find(Headers, key, &NarrelHeader::Key);
    return found == Headers.end() ? nullptr : &found->Value;
}

bool NarrelNode::HasTag(std::string_view tag) const {
    return std::ranges::any_of(Headers, [tag](const NarrelHeader& header) {
        // Tags are compared whole and with their letter case; a repeated "tags" header is searched
        // too.
        return header.Key == "tags" && std::ranges::count(SplitTags(header.Value), tag) > 0;
    });
}

const NarrelNode* NarrelProgram::FindNode(std::string_view name) const {
    // Nodes holds shared pointers, so FindByName, which reads Name from the element itself,
    // doesn't fit.
    const auto found = std::ranges::find(Nodes, name, [](const auto& node) -> const std::string& { return node->Name; });
    return found == Nodes.end() ? nullptr : found->get();
}

const NarrelSmartVariable* NarrelProgram::FindSmartVariable(std::string_view name) const {
    return FindByName(SmartVariables, name);
}

const NarrelValue* NarrelProgram::FindInitialValue(std::string_view name) const {
    const auto* variable = FindByName(Variables, name);
    return variable ? &variable->InitialValue : nullptr;
}

NarrelVariableKind NarrelProgram::KindOf(std::string_view name) const {
    // A name declared both ways counts as stored.
    if (FindInitialValue(name)) return NarrelVariableKind::Stored;
    return FindSmartVariable(name) ? NarrelVariableKind::Smart : NarrelVariableKind::Unknown;
}

void DeleteSteps(NarrelNode& node, const std::function<bool(const NarrelStep::Any&)>& matches) {
    std::vector<int> newPlaces;
    NarrelSteps kept;
    for (auto& step : node.Steps) {
        // Entry i is the number of steps kept before step i, so it must be noted before the step
        // is added. Deleting step 1 of four gives 0, 1, 1, 2 and 3 for the end: a jump to 1 still
        // says 1, where old step 2 now lies.
        newPlaces.push_back(static_cast<int>(kept.size()));
        if (!matches(step)) kept.push_back(std::move(step));
    }
    // A destination may be the place after the last step, so that needs an entry as well.
    newPlaces.push_back(static_cast<int>(kept.size()));
    // Each destination must lie between 0 and the old number of steps; `at` throws for any other.
    for (auto& step : kept)
        if (int* destination = DestinationOf(step)) *destination = newPlaces.at(*destination);
    node.Steps = std::move(kept);
}

NarrelProgram MergePrograms(const std::vector<const NarrelProgram*>& programs,
                            const std::function<void(const std::string&)>& report) {
    NarrelProgram merged;
    // One set serves stored and smart variables, so a smart variable is dropped when a stored one
    // of that name came before it, even in the same program.
    std::unordered_set<std::string_view> nodes, variables;  // names lie in the programs
    for (const auto* program : programs) {
        for (const auto& node : program->Nodes) {
            if (nodes.insert(node->Name).second)
                merged.Nodes.push_back(node);
            else
                report("Duplicate node '" + node->Name + "' found across Narrel projects");
        }
        const auto mergeVariables = [&](const auto& from, auto& to) {
            for (const auto& variable : from) {
                if (variables.insert(variable.Name).second)
                    to.push_back(variable);
                else
                    report("Duplicate initial variable value '" + variable.Name + "' found across Narrel projects");
            }
        };
        mergeVariables(program->Variables, merged.Variables);
        mergeVariables(program->SmartVariables, merged.SmartVariables);
    }
    // Name and LanguageVersion aren't merged; they keep their defaults.
    return merged;
}
