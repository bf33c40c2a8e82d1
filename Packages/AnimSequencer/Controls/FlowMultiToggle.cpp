/*
 * Manages a list of named states that share one active counter. Initialise gives them that
 * counter, EnableStates resets and then settles them, and LateUpdate lets each one follow its
 * changes. When the states are fixed, Validate brings the list into line with the names of an enum
 * and keeps the entries that fit.
 */
#include "AnimSequencer/Controls/FlowMultiToggle.h"

#include <algorithm>

FlowMultiToggleEntry* FlowMultiToggle::GetState(std::string_view name) {
    const auto found = std::ranges::find(States, name, &FlowMultiToggleEntry::Name);
    // Points into States, so it is valid only until that list changes.
    return found == States.end() ? nullptr : &*found;
}

void FlowMultiToggle::Setup() {
    // OnEnabled may have initialised already, in which case there is nothing left to do.
    if (_initialised) return;
    Initialise();
    EnableStates();
}

void FlowMultiToggle::Initialise() {
    _initialised = true;
    for (auto& state : States) state.Initialise(_activeCounter);
}

void FlowMultiToggle::OnEnabled() {
    if (_autoInitialize) Initialise();
    EnableStates();
}

// Two passes, since a state that resets would forget the counts of those that have settled.
void FlowMultiToggle::EnableStates() {
    for (auto& state : States) {
        // Setup doesn't ask whether the object is active, so states can change while no updates
        // arrive. OnDisabled takes the callback away again.
        state.OnChanged = [this] {
            if (!Object().IsActive()) LateUpdate();  // which nobody else calls then
        };
        state.HandleEnable();
    }
    for (int index = 0; index < StateCount(); ++index) States[index].HandlePostEnable();
}

void FlowMultiToggle::OnDisabled() {
    for (auto& state : States) state.OnChanged = nullptr;
    _activeCounter.Clear();
}

void FlowMultiToggle::LateUpdate() {
    for (int index = 0; index < StateCount(); ++index) States[index].HandleUpdate();
}

std::vector<std::string_view> FlowMultiToggle::FixedNames(std::string_view caller) const {
    // The enum can't supply the names then, so a class that sets this has to override each method
    // that would ask for them.
    if (HasOverridenGetFixedStates())
        throw std::logic_error(std::string(caller) + " should be overriden if HasOverridenGetFixedStates is set");
    return GetFixedEnumType().value_or(FixedEnumType()).MemberNames;
}

int FlowMultiToggle::GetFixedStateCount() const { return int(FixedNames("GetFixedStateCount").size()); }

std::vector<FlowMultiToggleEntry> FlowMultiToggle::GetFixedStates() const {
    std::vector<FlowMultiToggleEntry> fixed;
    for (const std::string_view name : FixedNames("GetFixedStates")) fixed.emplace_back(std::string(name), false);
    return fixed;
}

bool FlowMultiToggle::StatesMatch() const {
    // The order counts too: A, B doesn't match B, A.
    return std::ranges::equal(States, FixedNames("StatesMatch"), {}, &FlowMultiToggleEntry::Name);
}

void FlowMultiToggle::FixStates() {
    auto fixed = GetFixedStates();
    // Starts from fresh entries and puts present ones in their place by name. With the names A, B
    // and the states B, X the result is a new A and the present B, while X is dropped.
    for (FlowMultiToggleEntry& state : fixed)
        if (const auto* present = GetState(state.Name())) state = *present;
    // Replaced only now, because GetState searches the old list during the loop.
    States = std::move(fixed);
}

void FlowMultiToggle::Validate() {
    if (IsFixedStates() && !StatesMatch()) FixStates();
    if (!_autoValidateSequencers) return;
    for (auto& state : States) state.Validate();
}
