#pragma once
#include "Latchery/Fields/FieldKey.h"
#include "Latchery/Fields/FieldValue.h"
#include "Messaging/Event.h"
#include "Scene/Component.h"

// Transforms values on their way to the viewers of its object.
struct IFieldModifier {
    virtual ~IFieldModifier() = default;
    virtual FieldValue Apply(const FieldKey& key, FieldValue value) = 0;

    Event<> OnDirty;  // the same value would now come out differently
};

// Transforms one field. Values of types that a modifier has no use for pass through, unless it says otherwise.
class BaseFieldModifier : public Component, public IFieldModifier {
public:
    FieldKey TargetField;

    FieldValue Apply(const FieldKey& key, FieldValue value) final {
        return key == TargetField ? Modify(std::move(value)) : value;
    }
    void SetDirty() { OnDirty.Raise(); }
    // After its settings were edited: the viewers of its object show their previews again.
    virtual void OnValidate();
    // Which fields an editing tool offers as its target.
    virtual bool SupportsType(FieldType type) const = 0;

    using Serialised = Members<BaseFieldModifier, &BaseFieldModifier::TargetField>;

protected:
    virtual FieldValue Modify(FieldValue value) = 0;

    static bool IsNumber(FieldType type) { return type == FieldType::Int || type == FieldType::Float || type == FieldType::Long; }
};
