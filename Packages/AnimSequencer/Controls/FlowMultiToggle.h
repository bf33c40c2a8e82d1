#pragma once
#include "AnimSequencer/Controls/FlowMultiToggleEntry.h"
#include "Records/EnumNames.h"

// Named states, each on or off, each with its sequencer and its objects. An object of several states is active while any wants
// it. A state is found by its index or its name; one that doesn't exist reads as off and ignores writes.
class FlowMultiToggle : public Component, public ILateUpdate, public IFileReadListener {
public:
    // Reads and writes whether a state is on: toggle["Open"] = !toggle[0];
    class StateFlag {
    public:
        explicit StateFlag(FlowMultiToggleEntry* state) : _state(state) {}
        operator bool() const { return _state && _state->IsOn(); }
        void operator=(const StateFlag& other) const { *this = bool(other); }  // NOLINT(bugprone-unhandled-self-assignment)
        void operator=(bool isOn) const {
            if (_state) _state->SetIsOn(isOn);
        }

    private:
        FlowMultiToggleEntry* _state;
    };
    struct FixedEnumType {
        std::vector<std::string_view> MemberNames;
    };

    std::vector<FlowMultiToggleEntry> States;

    int StateCount() const { return int(States.size()); }
    void Add(FlowMultiToggleEntry entry) { States.push_back(std::move(entry)); }
    FlowMultiToggleEntry* GetState(int index) { return index >= 0 && index < StateCount() ? &States[index] : nullptr; }
    FlowMultiToggleEntry* GetState(std::string_view name);

    StateFlag operator[](const auto& indexOrName) { return StateFlag(GetState(indexOrName)); }
    bool GetStateActive(const auto& indexOrName) { return (*this)[indexOrName]; }
    void SetStateActive(const auto& indexOrName, bool isActive) { (*this)[indexOrName] = isActive; }
    bool IsTransitioning(const auto& indexOrName) {
        const auto* state = GetState(indexOrName);
        return state && state->Sequencer() && state->Sequencer()->IsPlaying();
    }

    // Makes it work before its object has ever been active.
    void Setup();
    void Initialise();

    // A subclass can fix the list of states: to the members of an enum, or by overriding the four methods after this one.
    virtual std::optional<FixedEnumType> GetFixedEnumType() const { return std::nullopt; }
    virtual bool HasOverridenGetFixedStates() const { return false; }
    virtual int GetFixedStateCount() const;
    virtual std::vector<FlowMultiToggleEntry> GetFixedStates() const;  // all off
    virtual bool StatesMatch() const;

    bool IsFixedStates() const { return GetFixedStateCount() > 0; }
    void FixStates();  // those that keep their name keep their settings
    void Validate();

    void OnFileRead() override { Validate(); }
    void LateUpdate() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void EnableStates();
    std::vector<std::string_view> FixedNames(std::string_view caller) const;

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
    std::optional<FixedEnumType> GetFixedEnumType() const override {
        FixedEnumType type;
        for (const Enum value : EnumValues<Enum>()) type.MemberNames.push_back(EnumName(value));
        return type;
    }
};
