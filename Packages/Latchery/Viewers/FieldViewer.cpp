/*
 * Connects a viewer to its provider of fields and decides when it refreshes. The provider is
 * looked up on first need, from the assigned component or else by name through the newest factory.
 * When a used field changes, the viewer refreshes at once or is marked dirty for LateUpdate.
 * Values that GetFieldValue reads pass through the modifiers found on the same object. OnValidate
 * repeats this set-up after an edit.
 */
#include "Latchery/Viewers/FieldViewer.h"

#include "Logging/Log.h"
#include "Tasks/Guarded.h"

#include <algorithm>
#include <utility>

namespace {

std::vector<Ref<IInjectedFieldProviderFactory>> factories;  // the newest application last

}  // namespace

void FieldViewer::AddInjectedFieldProviderFactory(IInjectedFieldProviderFactory& factory) { factories.emplace_back(factory); }

FieldProviderType FieldViewer::GetTypeFromTypeName(const std::string& typeName) {
    if (!TypeFactory) {
        Log::Engine().Warning("No IFieldTypeFactory assigned to FieldViewer.");
        return nullptr;
    }
    const FieldProviderType type = TypeFactory->Get(typeName);
    if (!type) Log::Engine().Warning("No field provider is registered as " + typeName);
    return type;
}

IInjectedFieldProvider* FieldViewer::GetInjectedFieldProvider(const std::string& typeName) {
    // An empty name gives null without a warning, unlike a name that isn't registered.
    const FieldProviderType type = typeName.empty() ? nullptr : GetTypeFromTypeName(typeName);
    if (!type) return nullptr;
    // Drops the factories that are gone, so that back() is the newest one still there.
    std::erase_if(factories, [](const auto& factory) { return !factory; });
    if (!factories.empty()) return &factories.back()->GetOrCreateGlobalFieldProvider(type);
    Log::Engine().Error(
        "InjectedFieldProviderFactory not found! You probably want to drop this script into your project: "
        "Latchery/Providers/InjectedFieldProviderFactory.h");
    return nullptr;
}

IFieldProvider* FieldViewer::GetFieldProvider() {
    // Looked up once, so that a missing one is reported once.
    if (!std::exchange(_hasLookedUpProvider, true))
        _fieldProvider =
            _fieldProviderBehaviour ? &*_fieldProviderBehaviour : GetInjectedFieldProvider(_injectedFieldProviderName);
    // The reference is tested at each call, so a provider that has gone since the lookup gives
    // null.
    return _fieldProvider ? &*_fieldProvider : nullptr;
}

void FieldViewer::OnCreated() {
    InitModifiers();
    UpdateUsedFields();
}

void FieldViewer::OnEnabled() {
    if (IFieldProvider* provider = GetFieldProvider()) provider->AddFieldViewer(*this);
    // Changes made before the viewer was added to the provider never reached it, so it catches up
    // at once.
    RefreshNow();
}

void FieldViewer::OnDisabled() {
    // Uses the member, not GetFieldProvider, since without an earlier lookup there is nothing to
    // leave.
    if (_fieldProvider) _fieldProvider->RemoveFieldListener(*this);
}

void FieldViewer::OnValidate() {
    // Must come before the new lookup, which replaces _fieldProvider; afterwards the old provider
    // couldn't be reached to remove this viewer.
    if (_fieldProvider) _fieldProvider->RemoveFieldListener(*this);
    _hasLookedUpProvider = false;
    if (IFieldProvider* provider = GetFieldProvider(); provider && IsActive()) provider->AddFieldViewer(*this);
    InitModifiers();
    UpdateUsedFields();
    Refresh(true);
}

void FieldViewer::InitModifiers() {
    _listeningToModifiers.Restart();
    _modifiers.clear();
    for (const auto& component : Object().Components()) {
        auto* modifier = dynamic_cast<IFieldModifier*>(component.get());
        if (!modifier) continue;
        // The order of the components is the order in which ApplyModifiers runs them, each on the
        // result of the one before.
        _modifiers.emplace_back(modifier);
        modifier->OnDirty.Subscribe(_listeningToModifiers, [this] { OnModiferDirty(); });
    }
}

void FieldViewer::UpdateUsedFields() {
    const auto before = std::exchange(_usedFields, {});
    PopulateUsedFields();
    // A field that is still used keeps its preview over the value just read from the provider;
    // previews of dropped fields are lost.
    for (const UsedField& old : before)
        for (UsedField& used : _usedFields)
            if (used.Field == old.Field) used.EditorPreview = old.EditorPreview;
}

void FieldViewer::AddUsedField(const FieldKey& key) {
    // Keeps the keys valid and unique, so callers may pass every placeholder they find.
    if (!key.IsValid() || UsesField(key)) return;
    const IFieldProvider* provider = GetFieldProvider();
    _usedFields.push_back({key, provider ? provider->GetFieldValue(key, true) : FieldValue()});
}

const FieldViewer::UsedField* FieldViewer::FindUsedField(const FieldKey& key) const {
    const auto found = std::ranges::find(_usedFields, key, &UsedField::Field);
    return found == _usedFields.end() ? nullptr : &*found;
}

FieldValue FieldViewer::GetFieldValue(const FieldKey& key, bool isEditor) {
    // In the editor a preview that isn't null goes before the provider's value. Modifiers run in
    // either case, and even on the null of a missing provider, so one of them may still supply a
    // value.
    if (const UsedField* used = isEditor ? FindUsedField(key) : nullptr; used && !used->EditorPreview.IsNull())
        return ApplyModifiers(key, used->EditorPreview);
    const IFieldProvider* provider = GetFieldProvider();
    return ApplyModifiers(key, provider ? provider->GetFieldValue(key, isEditor) : FieldValue());
}

FieldValue FieldViewer::ApplyModifiers(const FieldKey& key, FieldValue value) {
    for (const auto& modifier : _modifiers)
        if (modifier) value = modifier->Apply(key, std::move(value));
    return value;
}

void FieldViewer::OnFieldValueChanged(const FieldKey& key) {
    if (ManualRefreshOnly || !UsesField(key)) return;
    // Marking it dirty lets several changes within a frame share one refresh.
    NeedsImmediateRefreshOnDirty() ? RefreshNow() : SetDirty();
}

void FieldViewer::LateUpdate() {
    if (_isDirty) RefreshNow();
}

// A value of the wrong kind leaves this viewer as it is, and is no affair of whoever changed the value.
void FieldViewer::RefreshNow() {
    _isDirty = false;  // first, or a refresh that fails would fail again in every frame
    Guarded([this] { Refresh(false); }, "The viewer", typeid(*this));
}
