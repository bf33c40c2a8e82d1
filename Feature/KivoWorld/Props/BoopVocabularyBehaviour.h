#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Props/IPropLabelManager.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Shows what the prop is called in the learning language.
class BoopVocabularyBehaviour final : public Component, public IInteractionBehaviour {
public:
    void Construct(IPropLabelManager& labelManager) { _labelManager = &labelManager; }

    const std::string& PropKey() const { return _propKey; }
    void OnInteract() override;

private:
    Vector3 OffsetToTop() const;

    std::string _propKey;           // its name is the line "prop_name_<key>"
    Ref<SceneObject> _labelAnchor;  // where the label points; without one, at the top of the collider
    IPropLabelManager* _labelManager = nullptr;

public:
    using Serialised =
        Members<BoopVocabularyBehaviour, &BoopVocabularyBehaviour::_propKey, &BoopVocabularyBehaviour::_labelAnchor>;
};
