#pragma once
#include "Assets/Asset.h"
#include "Elements/Document.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Scenes/SceneSignals.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/VisualElementExtensions.h"

// Leads out of an interior. It stands in for the HUD's top bar, and goes when there is one.
class WayBackButton final : public Component {
public:
    void Construct(ISceneCompositionManager& places, ISubscriber<SceneActivatedSignal>& activations) {
        const auto bar = MandatoryQ<MenuTopBar>(Object().Find<Document>()->Root(), "top-bar");
        bar->SetDisplayed(false);
        activations.Subscribe(*this, [bar](const auto& place) { bar->SetDisplayed(place.SceneId != SceneId::Overworld); });
        bar->BackClicked.Subscribe(*this, [this, &places] { places.NavigateBackAsync(_transition, Uncancellable).Forget(); });
    }

private:
    Asset<Template> _transition;

public:
    using Serialised = Members<WayBackButton, &WayBackButton::_transition>;
};
