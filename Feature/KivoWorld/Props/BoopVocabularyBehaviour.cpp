/*
 * Asks the label manager to show the prop's line, at the anchor if there is one and otherwise at
 * the top of the object's collider.
 */
#include "Props/BoopVocabularyBehaviour.h"

#include "Foundation/KivoWorldLog.h"
#include "Physics/Collider.h"
#include "Scene/SceneObject.h"

void BoopVocabularyBehaviour::OnInteract() {
    if (_propKey.empty()) return KivoWorldLog.Error(Object().Name + " has a BoopVocabularyBehaviour with no prop key");
    const std::string lineId = std::string(PropConstants::PropNameLineIdPrefix) + _propKey;
    if (const auto anchor = _labelAnchor.Lock()) return _labelManager->Show(lineId, *anchor, Vector3(0));
    _labelManager->Show(lineId, Object(), OffsetToTop());
}

Vector3 BoopVocabularyBehaviour::OffsetToTop() const {
    const auto* collider = Object().Find<Collider>();
    if (!collider) return Vector3(0);
    const Bounds bounds = collider->WorldBounds();
    // The top centre of the bounds, relative to the object: a centre at y 1.5 with extent 0.5, on
    // an object at y 1, gives 1.
    return bounds.Centre() + Axis::Up * bounds.Extents().y - GetTransform().Position();
}
