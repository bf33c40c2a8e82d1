#pragma once
#include "Latchery/Modifiers/BaseFieldModifier.h"
#include "Latchery/Providers/InjectedFieldProviderFactory.h"
#include "Scene/SceneObject.h"

// Keeps one element of its object in step with fields of one provider: a component of the scene, or a service named by its class.
//
//   {"type": "FieldLabel", "fieldProviderBehaviour": "/Score", "format": "[IntValue] points"},
//   {"type": "FieldModifierTweenChanges", "targetField": "IntValue"}
//
// Values pass through the modifiers of the same object, in their order. All changes of a frame make one refresh, in its late
// update.
class FieldViewer : public Component, public IFieldViewer, public ILateUpdate {
public:
    struct UsedField {
        FieldKey Field;
        FieldValue EditorPreview;
        using Serialised = Members<UsedField, &UsedField::Field, &UsedField::EditorPreview>;
    };

    // For the whole process. Services come from the newest application that hasn't ended.
    static void AddInjectedFieldProviderFactory(IInjectedFieldProviderFactory& factory);
    static inline std::shared_ptr<IFieldTypeFactory> TypeFactory = std::make_shared<FieldTypeFactory>();
    // Both log why they found nothing.
    static FieldProviderType GetTypeFromTypeName(const std::string& typeName);
    static IInjectedFieldProvider* GetInjectedFieldProvider(const std::string& typeName);

    bool ManualRefreshOnly = false;  // changes of fields then wait for SetDirty

    IFieldProvider* GetFieldProvider();
    // With the modifiers applied; null without a provider.
    FieldValue GetFieldValue(const FieldKey& key, bool isEditor);
    FieldValue ApplyModifiers(const FieldKey& key, FieldValue value);

    const std::vector<UsedField>& UsedFields() const { return _usedFields; }
    void AddUsedField(const FieldKey& key);
    const UsedField* FindUsedField(const FieldKey& key) const;
    bool UsesField(const FieldKey& key) const { return FindUsedField(key) != nullptr; }

    // With `isEditor` it shows the previews.
    virtual void Refresh(bool isEditor) = 0;
    void SetDirty() { _isDirty = true; }
    // After the settings or the object's modifiers have changed.
    void InitModifiers();
    void UpdateUsedFields();
    // For an editing tool: does both, looks for the provider again, and shows the previews.
    virtual void OnValidate();

    void OnModiferDirty() { SetDirty(); }
    void OnFieldValueChanged(const FieldKey& key) override;
    void LateUpdate() override;

protected:
    virtual void PopulateUsedFields() = 0;
    // True while the element lacks a value, which shouldn't wait for the late update.
    virtual bool NeedsImmediateRefreshOnDirty() const { return false; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void RefreshNow();

    Ref<IFieldProvider> _fieldProviderBehaviour;
    std::string _injectedFieldProviderName;
    std::vector<UsedField> _usedFields;  // files need it only for previews

    Ref<IFieldProvider> _fieldProvider;
    std::vector<Ref<IFieldModifier>> _modifiers;
    Lifetime _listeningToModifiers{*this};
    bool _hasLookedUpProvider = false, _isDirty = true;

public:
    using Serialised = Members<FieldViewer, &FieldViewer::_fieldProviderBehaviour, &FieldViewer::_injectedFieldProviderName,
                               &FieldViewer::_usedFields>;
};
