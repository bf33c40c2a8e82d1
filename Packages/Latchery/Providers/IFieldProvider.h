#pragma once
#include "Latchery/Fields/FieldKey.h"
#include "Latchery/Fields/FieldValue.h"
#include "Tasks/Living.h"

#include <vector>

struct IFieldViewer {
    virtual ~IFieldViewer() = default;
    virtual void OnFieldValueChanged(const FieldKey& key) = 0;
};

// The source of named values. It and its viewers are Living, and either may go first.
class IFieldProvider {
public:
    virtual ~IFieldProvider() = default;

    virtual bool IsSetupValid() const = 0;  // whether it has data
    // Null for a key that it doesn't know. With `isEditor` a sample value, for a preview.
    virtual FieldValue GetFieldValue(const FieldKey& key, bool isEditor) const = 0;

    // One that is added twice is told twice.
    void AddFieldViewer(IFieldViewer& viewer) { _viewers.emplace_back(viewer); }
    void RemoveFieldListener(IFieldViewer& viewer);

protected:
    void Notify(const FieldKey& key) const;

private:
    std::vector<Ref<IFieldViewer>> _viewers;
};
