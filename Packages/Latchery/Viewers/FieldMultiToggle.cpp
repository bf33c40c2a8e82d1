#include "Latchery/Viewers/FieldMultiToggle.h"

#include "AnimSequencer/Controls/FlowMultiToggle.h"

#include <algorithm>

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
    for (const UsedField& used : UsedFields()) {
        auto* state = toggle->GetState(used.Field.Name());
        if (!state) continue;
        const FieldValue value = GetFieldValue(used.Field, isEditor);
        _hadInvalidValue = value.IsNull();  // the last state decides
        state->SetIsOn(value.ToBool());
    }
    if (!isEditor) toggle->Setup();
}
