#pragma once
#include "AnimSequencer/Controls/FlowMultiToggleEntry.h"
#include "Records/EnumNames.h"

// Named states, each on or off, each with its sequencer and its objects. An object of several states is active while any wants
// it. A state is found by its index or its name; one that doesn't exist reads as off and ignores writes.
class FlowMultiToggle : public Component, public ILateUpdate, public IFileReadListener {
public:
    std::vector<FlowMultiToggleEntry> States;

    int StateCount() const { return int(States.size()); }
    void Add(FlowMultiToggleEntry entry) { States.push_back(std::move(entry)); }
    FlowMultiToggleEntry* GetState(int index) { return index >= 0 && index < StateCount() ? &States[index] : nullptr; }
    FlowMultiToggleEntry* GetState(std::string_view name);

    bool GetStateActive(const auto& indexOrName) {
        const auto* state = GetState(indexOrName);
        return state && state->IsOn();
    }
    void SetStateActive(const auto& indexOrName, bool isActive) {
        if (auto* state = GetState(indexOrName)) state->SetIsOn(isActive);
    }
    bool IsTransitioning(const auto& indexOrName) {
        const auto* state = GetState(indexOrName);
        return state && state->Sequencer() && state->Sequencer()->IsPlaying();
    }

    // Makes it work before its object has ever been active.
    void Setup();
    void Initialise();

    // A subclass can fix the list of states.
    virtual std::vector<std::string> GetFixedStates() const { return {}; }
    bool IsFixedStates() const { return !GetFixedStates().empty(); }
    bool StatesMatch() const;
    void FixStates();  // those that keep their name keep their settings
    void Validate();

    void OnFileRead() override { Validate(); }
    void LateUpdate() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void EnableStates();

    bool _autoInitialize = true, _autoValidateSequencers = true;
    ActiveCounter _activeCounter;
    bool _initialised = false;

public:
    using Serialised = Members<FlowMultiToggle, &FlowMultiToggle::States, &FlowMultiToggle::_autoInitialize,
                               &FlowMultiToggle::_autoValidateSequencers>;
};

// Has one state for each member of an enum.
template <class Enum>
class TypedFlowMultiToggle : public FlowMultiToggle {
public:
    std::vector<std::string> GetFixedStates() const override {
        std::vector<std::string> names;
        for (const Enum value : EnumValues<Enum>()) names.emplace_back(EnumName(value));
        return names;
    }
};
