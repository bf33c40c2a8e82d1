#pragma once
#include "Latchery/Fields/FieldEnumHelper.h"
#include "Latchery/Providers/IFieldProvider.h"
#include "Scene/Component.h"

// Tells providers of one class apart, for editing tools.
struct IFieldProviderIdentifier {
    virtual ~IFieldProviderIdentifier() = default;
    virtual std::string GetExtraIdentification() const = 0;
};

// Identifies nothing: a provider that has it reads as one without an identifier.
struct FieldProviderIdentifier : IFieldProviderIdentifier {
    std::string GetExtraIdentification() const override { return ""; }
};

// A component that computes one field for each member of an enum from a setup value, and has the field "IsSetupValid".
// While the setup is an empty optional or pointer, the enum's fields are null.
template <class T, class Field>
class BaseFieldProvider : public Component, public IFieldProvider {
public:
    std::shared_ptr<IFieldProviderIdentifier> IdentificationProvider;

    const T& Setup() const { return _setup; }
    bool IsSetupValid() const override { return _isSetupValid; }

    void Fill(T setup) {
        if (_isSetupValid && _setup == setup) return;
        if (IsActive()) TryRemoveListeners();
        _setup = std::move(setup);
        _isSetupValid = true;
        if constexpr (requires { *_setup; }) _isSetupValid = bool(_setup);
        if (IsActive()) TryAddListeners();
        Notify(IsSetupValidKey());
        OnSetupChanged();
    }
    void SetFieldDirty(Field field) const { Notify(EnumName(field)); }
    // Fills another provider of this kind with the same setup.
    virtual void Propagate(IFieldProvider& other) const {
        if (auto* alike = dynamic_cast<BaseFieldProvider*>(&other)) alike->Fill(_setup);
    }

    FieldValue GetFieldValue(const FieldKey& key, bool isEditor) const override {
        if (key == IsSetupValidKey()) return isEditor || _isSetupValid;
        const auto field = FieldEnumHelper<Field>::TryGetEnum(key);
        if (!field) return {};
        return isEditor ? GetEditorPreview(*field) : _isSetupValid ? GetFieldValue(*field) : FieldValue();
    }
    virtual FieldValue GetFieldValue(Field field) const = 0;
    virtual FieldValue GetEditorPreview(Field field) const = 0;

    virtual void GetFieldKeys(std::vector<FieldKey>& fieldKeys) const {
        const auto& own = FieldEnumHelper<Field>::FieldKeys();
        fieldKeys.push_back(IsSetupValidKey());
        fieldKeys.insert(fieldKeys.end(), own.begin(), own.end());
    }
    std::string GetExtraIdentification() const {
        return IdentificationProvider ? IdentificationProvider->GetExtraIdentification() : "";
    }

protected:
    virtual void OnSetupChanged() {
        for (const FieldKey& key : FieldEnumHelper<Field>::FieldKeys()) Notify(key);
    }
    // For a setup that changes by itself. Called in pairs, while the component is active and has a setup.
    virtual void AddListeners() {}
    virtual void RemoveListeners() {}

    void OnEnabled() override { TryAddListeners(); }
    void OnDisabled() override { TryRemoveListeners(); }
    void OnDestroyed() override { Fill(T{}); }

private:
    static const FieldKey& IsSetupValidKey() {
        static const FieldKey key("IsSetupValid");
        return key;
    }
    void TryAddListeners() {
        if (_setup != T{} && !std::exchange(_listenersAdded, true)) AddListeners();
    }
    void TryRemoveListeners() {
        if (std::exchange(_listenersAdded, false)) RemoveListeners();
    }

    T _setup{};
    bool _isSetupValid = false, _listenersAdded = false;
};
