#pragma once
#include "Props/IPropLabelManager.h"
#include "Tasks/Living.h"

class IPrefabPool;
class PropLabelUiController;
class Scope;
struct ReactionRegistry;

// Keeps one label from the pool, and moves it to whichever prop was tapped last.
class PropLabelManager final : public IPropLabelManager {
public:
    PropLabelManager(const ReactionRegistry& reactionRegistry, IPrefabPool& prefabPool, Scope& scope)
        : _reactionRegistry(reactionRegistry), _prefabPool(prefabPool), _scope(scope) {}

    void Show(const std::string& lineId, SceneObject& anchor, const Vector3& anchorOffset) override;

private:
    const ReactionRegistry& _reactionRegistry;
    IPrefabPool& _prefabPool;
    Scope& _scope;
    Ref<PropLabelUiController> _label;
};
