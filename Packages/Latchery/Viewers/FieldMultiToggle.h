#pragma once
#include "Latchery/Viewers/FieldViewer.h"
#include "Scene/IFileReadListener.h"

// Switches the states of a FlowMultiToggle by the fields of the same names. The toggle gets exactly these states, in this order.
class FieldMultiToggle final : public FieldViewer, public IFileReadListener {
public:
    void Refresh(bool isEditor) override;
    void OnFileRead() override { RebuildStates(); }

private:
    void PopulateUsedFields() override;
    bool NeedsImmediateRefreshOnDirty() const override { return _hadInvalidValue; }
    void RebuildStates();

    std::vector<FieldKey> _toggleFields;
    bool _hadInvalidValue = false;

public:
    using Serialised = Extends<FieldMultiToggle, FieldViewer, &FieldMultiToggle::_toggleFields>;
    static constexpr Wire WireNames[] = {{"_toggleFields", "fields", OlderName}};
};
