#include "Latchery/Viewers/FieldMultiToggle.h"

#include "AnimSequencer/Controls/FlowMultiToggle.h"

#include <algorithm>
#include <map>

void FieldMultiToggle::PopulateUsedFields() {
    for (const FieldKey& key : _toggleFields) AddUsedField(key);
}

// States that are there already keep their sequencers and objects.
void FieldMultiToggle::RebuildStates() {
    auto* toggle = Object().Find<FlowMultiToggle>();
    if (!toggle) return;
    const auto before = std::exchange(toggle->States, {});
    for (const FieldKey& key : _toggleFields) {
        if (!key.IsValid() || toggle->GetState(key.Name())) continue;
        const auto old = std::ranges::find(before, key.Name(), &FlowMultiToggleEntry::Name);
        toggle->Add(old != before.end() ? *old : FlowMultiToggleEntry(key.Name(), false));
    }
}

void FieldMultiToggle::Refresh(bool isEditor) {
    auto* toggle = Object().Find<FlowMultiToggle>();
    if (!toggle) return;
    if (isEditor) RebuildStates();
    _hadInvalidValue = false;
    std::map<std::string, bool> isOn;  // read first, since a value of the wrong kind leaves all states as they are
    for (const UsedField& used : UsedFields()) {
        if (!toggle->GetState(used.Field.Name())) continue;
        const FieldValue value = GetFieldValue(used.Field, isEditor);
        _hadInvalidValue = value.IsNull();  // the last state decides
        isOn[used.Field.Name()] = value.ToBool();
    }
    for (const auto& [name, value] : isOn) toggle->SetStateActive(name, value);
    if (!isEditor) toggle->Setup();
}
