#pragma once
#include "Latchery/Fields/FieldEnumHelper.h"
#include "Latchery/Providers/IFieldProvider.h"

// A provider that is a service of the application.
class IInjectedFieldProvider : public IFieldProvider {};

// Computes one field for each member of an enum whenever it is asked. It announces no changes.
template <class FieldEnum>
class BaseInjectedFieldProvider : public Living, public IInjectedFieldProvider {
public:
    using Field = FieldEnum;

    bool IsSetupValid() const override { return true; }
    FieldValue GetFieldValue(const FieldKey& key, bool isEditor) const override {
        const auto field = FieldEnumHelper<Field>::TryGetEnum(key);
        return !field ? FieldValue() : isEditor ? GetEditorPreview(*field) : ValueOf(*field);
    }

protected:
    virtual FieldValue ValueOf(Field field) const = 0;
    virtual FieldValue GetEditorPreview(Field field) const { return ValueOf(field); }
};
