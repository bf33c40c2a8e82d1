/*
 * Runs the steps that make the image's mesh, and picks its texture. The plain image's mesh comes
 * first if there is no core or the core asks for it, then the core's work, then the mutators' in
 * list order, all on one builder and with the same ShapeFill. Changing the core or the mutators
 * marks everything dirty, so that these steps run again.
 */
#include "FlowImage/FlowImage.h"

#include "Display/Texture.h"
#include "Scene/SceneForms.h"

#include <algorithm>

void FlowImage::SetCore(Ref<FlowImageCore> core) {
    _flowImageCore = std::move(core);
    // Not just the vertices: the core also decides, through RepeatsTexture, which texture
    // MainTexture returns.
    SetAllDirty();
}

void FlowImage::AddMutator(FlowImageMutator& mutator) {
    _flowImageMutators.push_back({mutator});
    SetAllDirty();
}

void FlowImage::RemoveMutator(FlowImageMutator& mutator) {
    // Only the first entry goes, so a mutator that was added twice is still applied once.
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
    const ShapeFill fill = ShapeFill::Of(*this);
    if (!_flowImageCore || _flowImageCore->PreloadVertexData()) Image::OnPopulateMesh(builder);
    if (_flowImageCore) _flowImageCore->OnPopulateMesh(builder, fill);
    for (const auto& mutator : _flowImageMutators)
        if (mutator) mutator->OnPopulateMesh(builder, fill);
}

// A core that repeats the texture gets a copy which does: on the original, others would see one edge shine through at the other.
std::shared_ptr<const Texture> FlowImage::MainTexture() const {
    const auto texture = Image::MainTexture();
    const bool isCopied = _flowImageCore && _flowImageCore->RepeatsTexture() && texture && !texture->IsDrawnInto();
    if (!isCopied || texture->Wrap == TextureWrap::Repeat) return texture;
    // The constructor is given just the picture, so wrap and filter have to be set by hand.
    const auto copy = std::make_shared<Texture>(texture->GetPicture());
    copy->Wrap = TextureWrap::Repeat;
    copy->Filter = texture->Filter;
    return copy;
}

// The text is first compared with the class names of the mutators on the object being read. The
// first match wins, so naming a class twice gives the same mutator twice. Anything else is left to
// the reader of plain references.
void JsonForm<FlowImage::MutatorRef>::Read(const Json& json, FlowImage::MutatorRef& mutator, const JsonPlace& place) {
    for (const auto& component : dynamic_cast<SceneReading&>(AssetReading::Of(place)).Object->Components()) {
        auto* candidate = dynamic_cast<FlowImageMutator*>(component.get());
        if (!candidate || component->Kind().Name != json.Text()) continue;
        mutator = {candidate};
        return;
    }
    JsonForm<Ref<FlowImageMutator>>::Read(json, mutator, place);
}
