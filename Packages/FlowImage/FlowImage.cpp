#include "FlowImage/FlowImage.h"

#include "Scene/SceneForms.h"

#include <algorithm>

void FlowImage::SetCore(Ref<FlowImageCore> core) {
    _flowImageCore = std::move(core);
    SetAllDirty();
}

void FlowImage::AddMutator(FlowImageMutator& mutator) {
    _flowImageMutators.push_back({mutator});
    SetAllDirty();
}

void FlowImage::RemoveMutator(FlowImageMutator& mutator) {
    const auto found = std::ranges::find_if(_flowImageMutators, [&](const auto& one) { return one.Lock().get() == &mutator; });
    if (found != _flowImageMutators.end()) _flowImageMutators.erase(found);
    SetAllDirty();
}

std::vector<FlowImageComponent*> FlowImage::FlowImageComponents() const {
    std::vector<FlowImageComponent*> components;
    if (_flowImageCore) components.push_back(&*_flowImageCore);
    for (const auto& mutator : _flowImageMutators)
        if (mutator) components.push_back(&*mutator);
    return components;
}

void FlowImage::OnPopulateMesh(MeshBuilder& builder) {
    builder.Clear();  // it still holds the mesh of another graphic
    if (!_flowImageCore || _flowImageCore->PreloadVertexData()) Image::OnPopulateMesh(builder);
    if (_flowImageCore) _flowImageCore->OnPopulateMesh(builder);
    for (const auto& mutator : _flowImageMutators)
        if (mutator) mutator->OnPopulateMesh(builder);
}

void JsonForm<FlowImage::MutatorRef>::Read(const Json& json, FlowImage::MutatorRef& mutator, const JsonPlace& place) {
    for (const auto& component : dynamic_cast<SceneReading&>(AssetReading::Of(place)).Object->Components()) {
        auto* candidate = dynamic_cast<FlowImageMutator*>(component.get());
        if (!candidate || component->Kind().Name != json.Text()) continue;
        mutator = {candidate};
        return;
    }
    JsonForm<Ref<FlowImageMutator>>::Read(json, mutator, place);
}
