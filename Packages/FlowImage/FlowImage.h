#pragma once
#include "FlowImage/FlowImageComponent.h"

#include <vector>

// An image whose mesh is made by a core and then rewritten by mutators, in their order. They are components of the same object:
//
//   {"type": "FlowImage", "flowImageCore": ".", "flowImageMutators": ["GradientExtension", "WonkyExtension"]},
//   {"type": "RoundedCornerCore", "radius": 12}, {"type": "GradientExtension", …}, {"type": "WonkyExtension", …}
//
// A file names a mutator by its class, or by the path of another object that has it. Without a core it is a plain image.
class FlowImage final : public Image {
public:
    struct MutatorRef : Ref<FlowImageMutator> {};

    void SetCore(Ref<FlowImageCore> core);
    void AddMutator(FlowImageMutator& mutator);  // one that is added twice is applied twice
    void RemoveMutator(FlowImageMutator& mutator);

    bool HasCoreComponent() const { return bool(_flowImageCore); }
    std::vector<FlowImageComponent*> FlowImageComponents() const;  // the core first
    template <class T>
    T* GetImageComponent() const {
        for (FlowImageComponent* component : FlowImageComponents())
            if (auto* found = dynamic_cast<T*>(component)) return found;
        return nullptr;
    }

    void OnPopulateMesh(MeshBuilder& builder) override;

protected:
    std::shared_ptr<const Texture> MainTexture() const override;

private:
    Ref<FlowImageCore> _flowImageCore;
    std::vector<MutatorRef> _flowImageMutators;

public:
    using Serialised = Extends<FlowImage, Image, &FlowImage::_flowImageCore, &FlowImage::_flowImageMutators>;
};

template <>
struct JsonForm<FlowImage::MutatorRef> {
    static void Read(const Json& json, FlowImage::MutatorRef& mutator, const JsonPlace& place);
    static Json Write(const FlowImage::MutatorRef&, Dialect) { return {}; }
};
