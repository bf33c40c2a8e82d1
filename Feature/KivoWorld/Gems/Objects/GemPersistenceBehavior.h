#pragma once
#include "Foundation/SceneId.h"
#include "Maths/Vector.h"
#include "Pooling/IPoolable.h"
#include "Scene/Component.h"

#include <optional>
#include <string>

class IGemBoxPlacementManager;
class ISceneCompositionManager;

// Knows which box a gem came from. A gem that goes back to the pool uncollected is remembered for the learner's return.
class GemPersistenceBehavior final : public Component, public IPoolable {
public:
    void Construct(IGemBoxPlacementManager& placement, const ISceneCompositionManager& scenes);

    void SetSceneId(SceneId sceneId) { _sceneId = sceneId; }
    void SetAssociatedGemBoxId(std::string gemBoxId) { _gemBoxId = std::move(gemBoxId); }
    // Where it lies, or will land. A gem that hovers, flies or is held is remembered there.
    void SetRestingPlace(const Vector3& position) { _restingPlace = position; }
    const std::string& GetPersistedGemBoxId() const { return _gemBoxId; }
    void SetCollected();

    void OnGetFromPool() override;
    void OnReturnToPool() override;

protected:
    // Not at its start: that comes after SetSceneId, and during a change of place the current one is still the previous one.
    void OnCreated() override { OnGetFromPool(); }

private:
    IGemBoxPlacementManager* _placement = nullptr;
    const ISceneCompositionManager* _scenes = nullptr;
    std::optional<SceneId> _sceneId;
    Vector3 _restingPlace{0};
    bool _collected = false;
    std::string _gemBoxId;
};
